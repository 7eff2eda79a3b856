#include "engine/ui/Sprite.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/Caches.h"
#include "engine/core/Log.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/Texture.h"
#include "engine/files/JsonFile.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

namespace {

// Pixels for a unit, as the pictures are drawn when the content is built.
constexpr float PixelsOfPicture = 3, PixelsOfIcon = 4;

struct Slices {
    Vector4 border{0};
    float scale = PixelsOfPicture;
    TYPE(Slices)
};
FIELDS(Slices, border, scale)

const std::map<std::string, Slices>& AllSlices() {
    static const auto all = TryJsonFile<std::map<std::string, Slices>>("Sprites/slices");
    return all;
}

// Each new pixel is the mean of what it covers. Colours count by their opacity, so that nothing dark creeps in from
// clear parts; a clear pixel takes the colour beside it, for when it is shown between two pixels.
std::vector<uint8_t> Shrink(Texture& from, int wide, int high) {
    const int width = from.Width(), height = from.Height();
    std::vector<float> sums(static_cast<size_t>(wide) * high * 4, 0.f);
    const float x = static_cast<float>(width) / wide, y = static_cast<float>(height) / high;
    auto share = [](float low, float high, int pixel) {
        return std::min(high, pixel + 1.f) - std::max(low, static_cast<float>(pixel));
    };
    for (int row = 0; row < high; ++row)
        for (int column = 0; column < wide; ++column) {
            float* sum = &sums[(static_cast<size_t>(row) * wide + column) * 4];
            for (int v = static_cast<int>(row * y); v < height && v < (row + 1) * y; ++v)
                for (int u = static_cast<int>(column * x); u < width && u < (column + 1) * x; ++u) {
                    const uint8_t* pixel = from.Peek(v) + u * 4;
                    float part = share(row * y, (row + 1) * y, v) * share(column * x, (column + 1) * x, u);
                    if (part <= 0) continue;
                    for (int k = 0; k < 3; ++k) sum[k] += pixel[k] * (pixel[3] * part);
                    sum[3] += pixel[3] * part;
                }
        }
    std::vector<uint8_t> out(sums.size());
    for (int row = 0; row < high; ++row)
        for (int column = 0; column < wide; ++column) {
            float colour[3] = {}, opacity = 0;
            const float own = sums[(static_cast<size_t>(row) * wide + column) * 4 + 3];
            const int reach = own > 0 ? 0 : 1;
            for (int v = std::max(row - reach, 0); v <= std::min(row + reach, high - 1); ++v)
                for (int u = std::max(column - reach, 0); u <= std::min(column + reach, wide - 1); ++u) {
                    const float* sum = &sums[(static_cast<size_t>(v) * wide + u) * 4];
                    for (int k = 0; k < 3; ++k) colour[k] += sum[k];
                    opacity += sum[3];
                }
            uint8_t* pixel = &out[(static_cast<size_t>(row) * wide + column) * 4];
            for (int k = 0; opacity > 0 && k < 3; ++k)
                pixel[k] = static_cast<uint8_t>(std::lround(std::min(colour[k] / opacity, 255.f)));
            pixel[3] = static_cast<uint8_t>(std::lround(std::min(own / (x * y), 255.f)));
        }
    return out;
}

std::string Folder(const std::string& name) { return name.starts_with("Sprites/") ? name : "Sprites/" + name; }

}  // namespace

bool Sprite::Exists(const std::string& name) { return Resources::Find(ResourceKind::Picture, Folder(name)); }

static std::map<std::string, Ptr<Sprite>>& Loaded() {
    static std::map<std::string, Ptr<Sprite>> cache;
    return cache;
}

// Only large ones: covers, backgrounds. The small ones make screens open fast.
static const bool forgetsSprites = Caches::OnForget(Engine::Cache::Sprites, [] {
    constexpr float Large = 200 * 200;  // square units
    std::erase_if(Loaded(), [](auto& known) {
        const Ptr<Sprite>& sprite = known.second;
        return sprite && sprite.Shared().use_count() == 1 && sprite->size.x * sprite->size.y > Large;
    });
});

// Once the card has it, its pixels are given back.
class OwnPicture : public Texture {
public:
    explicit OwnPicture(Pixels pixels) : Texture(std::move(pixels)) {
        wrap = Wrap::Clamp;
        filter = Filter::Bilinear;
    }
};

Ptr<Sprite> Sprite::Load(const std::string& given) {
    auto& cache = Loaded();
    const std::string path = Folder(given), name = path.substr(sizeof "Sprites/" - 1);
    auto [place, fresh] = cache.try_emplace(name);
    if (!fresh) return place->second;
    if (!Exists(path)) {
        Log::Warning("there is no sprite \"" + name + "\"");
        return nullptr;
    }
    auto sprite = New<Sprite>();
    sprite->name = name;
    sprite->source = Texture::Load(path);
    float scale = name.starts_with("Ui/icons/") ? PixelsOfIcon : PixelsOfPicture;
    if (auto slices = AllSlices().find(name); slices != AllSlices().end()) {
        sprite->border = slices->second.border;
        scale = slices->second.scale;
    }
    sprite->size = Vector2(sprite->source->Width(), sprite->source->Height()) / scale;
    return cache[name] = sprite;
}

Ptr<Sprite> Sprite::Of(const Ptr<Texture>& texture) {
    if (!texture) return nullptr;
    auto sprite = New<Sprite>();
    sprite->name = texture->name;
    sprite->size = {texture->Width(), texture->Height()};
    sprite->whole = {texture, {0, 0, 1, 1}};
    return sprite;
}

const Sprite::Picture& Sprite::At(Vector2 pixels) {
    if (whole.texture) return whole;
    auto& atlas = UiAtlas::Shared();
    if (generation != atlas.Generation()) {
        scaled.clear();
        generation = atlas.Generation();
    }
    // Never more pixels than it has; one that grows on the screen does not leave a copy for each size.
    constexpr size_t MostSizes = 6;
    const int width = source->Width(), height = source->Height();
    int wide = Clamp(RoundToInt(pixels.x), 1, width), high = Clamp(RoundToInt(pixels.y), 1, height);
    for (auto& one : scaled)
        if ((one.width == wide && one.height == high) || (scaled.size() >= MostSizes && one.width >= wide))
            return one.picture;
    if (scaled.size() >= MostSizes) wide = width, high = height;
    auto small = Shrink(*source, wide, high);
    if (wide > UiAtlas::LargestPicture || high > UiAtlas::LargestPicture) {
        auto own = New<OwnPicture>(Pixels{wide, high, std::move(small)});
        return scaled.emplace_back(Scaled{wide, high, {own, {0, 0, 1, 1}}}).picture;
    }
    Rect uv = atlas.Insert(wide, high, small.data());
    if (generation != atlas.Generation()) {
        scaled.clear();
        generation = atlas.Generation();
    }
    return scaled.emplace_back(Scaled{wide, high, {atlas.GetTexture(), uv}}).picture;
}

}  // namespace Engine
