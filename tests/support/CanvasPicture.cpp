#include "tests/support/CanvasPicture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "engine/ui/Canvas.h"
#include "engine/ui/UiTexture.h"

using namespace Engine;

namespace {

Vector4 Sample(const UiTexture& texture, Vector2 uv) {
    Vector2 at = uv * Vector2(texture.Width(), texture.Height()) - 0.5f, low = glm::floor(at), part = at - low;
    Vector4 sum{0};  // premultiplied
    for (int i = 0; i < 4; ++i) {
        int x = std::clamp(static_cast<int>(low.x) + i % 2, 0, texture.Width() - 1);
        int y = std::clamp(static_cast<int>(low.y) + i / 2, 0, texture.Height() - 1);
        const uint8_t* pixel = texture.Row(y) + x * 4;
        float weight = (i % 2 ? part.x : 1 - part.x) * (i / 2 ? part.y : 1 - part.y) * pixel[3] / 255.f;
        sum += Vector4(pixel[0], pixel[1], pixel[2], 255) * (weight / 255);
    }
    return sum;
}

class Painter {
public:
    Painter(int width, int height, Color back) : width(width), height(height), pixels(width * height, Vector4(back)) {}

    void Draw(const UiTexture& texture, UiShape::Corner a, UiShape::Corner b, UiShape::Corner c) {
        auto cross = [](Vector2 from, Vector2 to, Vector2 p) {
            return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x);
        };
        float area = cross(a.position, b.position, c.position);
        if (area < 0) std::swap(b, c), area = -area;
        if (area < 1e-6f) return;
        // A pixel on a common side belongs to one of its two triangles.
        auto inside = [&](Vector2 from, Vector2 to, float value) {
            return value > 0 || (value == 0 && (to.y > from.y || (to.y == from.y && to.x < from.x)));
        };
        Vector2 low = glm::floor(glm::min(a.position, glm::min(b.position, c.position)));
        Vector2 high = glm::ceil(glm::max(a.position, glm::max(b.position, c.position)));
        for (int y = std::max(0, static_cast<int>(low.y)); y < std::min<int>(height, high.y); ++y)
            for (int x = std::max(0, static_cast<int>(low.x)); x < std::min<int>(width, high.x); ++x) {
                Vector2 p(x + 0.5f, y + 0.5f);
                float wa = cross(b.position, c.position, p), wb = cross(c.position, a.position, p);
                float wc = cross(a.position, b.position, p);
                if (!inside(b.position, c.position, wa) || !inside(c.position, a.position, wb) ||
                    !inside(a.position, b.position, wc))
                    continue;
                Vector4 colour = (Vector4(a.colour) * wa + Vector4(b.colour) * wb + Vector4(c.colour) * wc) / area;
                Vector4 texel = Sample(texture, (a.uv * wa + b.uv * wb + c.uv * wc) / area);
                Vector4& pixel = pixels[y * width + x];
                Vector4 over = texel * Vector4(colour.r, colour.g, colour.b, 1) * colour.a;
                pixel = over + pixel * (1 - over.a);
            }
    }

    void Save(const std::string& path) const {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                for (int k = 0; k < 3; ++k)
                    static_cast<uint8_t*>(surface->pixels)[(height - 1 - y) * surface->pitch + x * 3 + k] =
                        static_cast<uint8_t>(std::lround(Clamp01(pixels[y * width + x][k]) * 255));
        int result = IMG_SavePNG(surface, path.c_str());
        SDL_FreeSurface(surface);
        if (result) throw std::runtime_error("can't write " + path);
    }

private:
    int width, height;
    std::vector<Vector4> pixels;
};

}  // namespace

std::string CanvasPicture::Save(const std::string& name, Color back) {
    Vector2 size = Canvas::ScreenSize();
    Painter painter(static_cast<int>(size.x), static_cast<int>(size.y), back);
    for (Canvas* canvas : Canvas::InOrder()) {
        if (canvas->kind == CanvasKind::World) continue;
        canvas->Refresh();
        for (auto& run : canvas->Runs())
            for (size_t i = run.first; i < run.first + run.count; i += 3)
                painter.Draw(*run.texture, canvas->Corners()[i], canvas->Corners()[i + 1], canvas->Corners()[i + 2]);
    }
    std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures");
    std::string path = SOURCE_FOLDER "/build/pictures/" + name + ".png";
    painter.Save(path);
    return path;
}
