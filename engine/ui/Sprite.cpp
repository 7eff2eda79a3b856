#include "engine/ui/Sprite.h"

#include <algorithm>
#include <array>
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

// Which old pixels a new one covers, and how much of each.
struct Covered {
    int first;
    std::vector<float> shares;
};
std::vector<Covered> Cover(int from, int to) {
    std::vector<Covered> all(static_cast<size_t>(to));
    const float step = static_cast<float>(from) / static_cast<float>(to);
    for (int i = 0; i < to; ++i) {
        const float low = static_cast<float>(i) * step, high = static_cast<float>(i + 1) * step;
        all[i].first = static_cast<int>(low);
        for (int pixel = all[i].first; pixel < from && static_cast<float>(pixel) < high; ++pixel)
            all[i].shares.push_back(std::max(
                std::min(high, static_cast<float>(pixel + 1)) - std::max(low, static_cast<float>(pixel)), 0.f));
    }
    return all;
}

// Each new pixel is the mean of what it covers. Colours count by their opacity, so that nothing dark creeps in from
// clear parts; a clear pixel takes the colour beside it, for when it is shown between two pixels.
class Shrinking {
public:
    Shrinking(Texture& from, int wide, int high)
        : from(from),
          wide(wide),
          high(high),
          columns(Cover(from.Width(), wide)),
          rows(Cover(from.Height(), high)),
          share(static_cast<float>(wide) / static_cast<float>(from.Width()) * static_cast<float>(high) /
                static_cast<float>(from.Height())),
          line(static_cast<size_t>(from.Width()) * 4) {
        for (auto& sum : sums) sum.resize(static_cast<size_t>(wide) * 4);
    }
    std::vector<uint8_t> Run() {
        std::vector<uint8_t> out(static_cast<size_t>(wide) * high * 4);
        Sum(0);
        for (int row = 0; row < high; ++row) {
            if (row + 1 < high) Sum(row + 1);
            for (int column = 0; column < wide; ++column)
                Write(row, column, &out[(static_cast<size_t>(row) * wide + column) * 4]);
        }
        return out;
    }

private:
    // Red, green and blue by their opacity, and the opacity.
    const float* At(int row, int column) const { return &sums[row % 3][static_cast<size_t>(column) * 4]; }

    void Sum(int row) {
        std::ranges::fill(line, 0.f);
        const Covered& covered = rows[row];
        for (size_t v = 0; v < covered.shares.size(); ++v) {
            const uint8_t* pixel = from.Peek(covered.first + static_cast<int>(v));
            for (float* to = line.data(); to != line.data() + line.size(); to += 4, pixel += 4) {
                const float part = static_cast<float>(pixel[3]) * covered.shares[v];
                for (int k = 0; k < 3; ++k) to[k] += static_cast<float>(pixel[k]) * part;
                to[3] += part;
            }
        }
        std::ranges::fill(sums[row % 3], 0.f);
        float* sum = sums[row % 3].data();
        for (const Covered& column : columns) {
            const float* pixel = &line[static_cast<size_t>(column.first) * 4];
            for (float share : column.shares)
                for (int k = 0; k < 4; ++k) sum[k] += *pixel++ * share;
            sum += 4;
        }
    }

    void Write(int row, int column, uint8_t* out) const {
        auto byte = [](float value) { return static_cast<uint8_t>(std::min(value, 255.f) + 0.5f); };
        const float* own = At(row, column);
        float colour[3] = {own[0], own[1], own[2]}, opacity = own[3];
        if (opacity <= 0)
            for (int v = std::max(row - 1, 0); v <= std::min(row + 1, high - 1); ++v)
                for (int u = std::max(column - 1, 0); u <= std::min(column + 1, wide - 1); ++u) {
                    const float* beside = At(v, u);
                    for (int k = 0; k < 3; ++k) colour[k] += beside[k];
                    opacity += beside[3];
                }
        if (opacity > 0)
            for (int k = 0; k < 3; ++k) out[k] = byte(colour[k] / opacity);
        out[3] = byte(own[3] * share);
    }

    Texture& from;
    int wide, high;
    std::vector<Covered> columns, rows;
    float share;                             // of a new pixel that an old one covers
    std::vector<float> line;                 // an old row, or what a new one covers of several
    std::array<std::vector<float>, 3> sums;  // of a new row and of those beside it
};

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
    for (auto& [name, sprite] : Loaded())
        if (sprite) sprite->ForgetPixels();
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

void Sprite::ForgetPixels() { source->Forget(); }

const Sprite::Picture& Sprite::At(Vector2 pixels) {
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
        if (one.width == wide && one.height == high) return one.picture;
    if (scaled.size() >= MostSizes) {
        const Scaled* next = nullptr;  // the smallest that will do: from much larger ones edges are drawn rough
        for (auto& one : scaled)
            if (one.width >= wide && one.height >= high && (!next || one.width < next->width)) next = &one;
        if (next) return next->picture;
        wide = width, high = height;
    }
    auto small = Shrinking(*source, wide, high).Run();
    if (wide > UiAtlas::LargestPicture || high > UiAtlas::LargestPicture) {
        source->Forget();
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
