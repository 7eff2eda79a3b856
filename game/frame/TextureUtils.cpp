#include "game/frame/TextureUtils.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/FullScreen.h"
#include "engine/draw/RenderTexture.h"
#include "game/frame/Colors.h"
#include "game/frame/Console.h"

namespace Game::TextureUtils {

namespace {

// A new texture whose pixels the function gives by place.
template <class F>
Ptr<Texture> Make(int width, int height, F&& pixelAt) {
    Ptr<Texture> made = CreateTexture(width, height, Colors::blackclear);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) made->SetPixel(x, y, pixelAt(x, y));
    return made;
}

Ptr<Texture> Copy(Texture& texture) {
    Ptr<Texture> copy = New<Texture>(texture.Width(), texture.Height());
    for (int y = 0; y < texture.Height(); ++y)
        std::memcpy(copy->Row(y), texture.Peek(y), static_cast<size_t>(texture.Width()) * 4);
    copy->name = texture.name;
    copy->wrap = texture.wrap;
    copy->filter = texture.filter;
    copy->anisotropy = texture.anisotropy;
    return copy;
}

Color Between(Texture& source, float x, float y) {
    int x0 = static_cast<int>(x), y0 = static_cast<int>(y);
    int x1 = std::min(static_cast<int>(std::ceil(x)), source.Width() - 1);
    int y1 = std::min(static_cast<int>(std::ceil(y)), source.Height() - 1);
    float shareX = x - static_cast<float>(x0), shareY = y - static_cast<float>(y0);
    return Lerp(Lerp(source.GetPixel(x0, y0), source.GetPixel(x1, y0), shareX),
                Lerp(source.GetPixel(x0, y1), source.GetPixel(x1, y1), shareX), shareY);
}

// The mean of what a new pixel covers, from its lower left corner.
Color Mean(Texture& source, float x, float y, Vector2 size) {
    int left = static_cast<int>(x), bottom = static_cast<int>(y);
    int right = std::min(static_cast<int>(std::ceil(x + size.x)), source.Width());
    int top = std::min(static_cast<int>(std::ceil(y + size.y)), source.Height());
    Vector4 sum(0);
    for (int row = bottom; row < top; ++row)
        for (int column = left; column < right; ++column) sum += Vector4(source.GetPixel(column, row));
    sum /= static_cast<float>((right - left) * (top - bottom));
    return {sum.x, sum.y, sum.z, sum.w};
}

// Draws the source by a material into a picture of that size.
Ptr<Texture> Redraw(const Ptr<Texture>& source, int width, int height, Material& material, Color background) {
    RenderTexture target(width, height, 0, RenderTexture::For::Pictures);
    target.Clear(background);
    FullScreen::Blit(source, target, material);
    Ptr<Texture> drawn = target.ReadBack();
    drawn->wrap = Wrap::Clamp;
    return drawn;
}

void Rescale(Texture& texture, int width, int height, Vector2 ratio, bool isSoft) {
    Ptr<Texture> scaled = Make(width, height, [&](int column, int row) {
        float x = static_cast<float>(column) * ratio.x, y = static_cast<float>(row) * ratio.y;
        return isSoft ? Between(texture, x, y) : texture.GetPixel(static_cast<int>(x), static_cast<int>(y));
    });
    texture.Resize(width, height);
    for (int y = 0; y < height; ++y) std::memcpy(texture.Row(y), scaled->Peek(y), static_cast<size_t>(width) * 4);
    texture.Apply();
}

Ptr<Texture> Missing(const std::string& warning) {
    Console::Warning(warning);
    return CreateTexture(4, 4, Colors::magenta);
}

}  // namespace

Ptr<Texture> CreateTexture(int width, int height, Color color, bool mipmap) {
    Ptr<Texture> texture = New<Texture>(width, height, color);
    texture->wrap = Wrap::Clamp;
    texture->filter = mipmap ? Filter::Trilinear : Filter::Bilinear;
    texture->anisotropy = 4;
    return texture;
}

Ptr<Texture> LoadTexture(const std::string& name, Wrap wrapMode, bool copy) {
    if (name.empty()) return Missing("Path to texture is null or empty!");
    Ptr<Texture> texture = Texture::Load(name);
    if (!texture) return Missing("File \"<color=#BBBBBB><i><b>" + name + "</b></i></color>\" not found!");
    if (copy) texture = Copy(*texture);
    if (texture->wrap != wrapMode) {
        texture->wrap = wrapMode;
        texture->Apply();
    }
    return texture;
}

void MergeTexture(const Ptr<Texture>& base, const Ptr<Texture>& composite, Rect cropRect, int x, int y) {
    if (!base || !composite) return;
    int cropX = static_cast<int>(cropRect.x), cropY = static_cast<int>(cropRect.y);
    int left = std::max({x, cropX, 0}), bottom = std::max({y, cropY, 0});
    int right = std::min({x + composite->Width(), cropX + static_cast<int>(cropRect.width), base->Width()});
    int top = std::min({y + composite->Height(), cropY + static_cast<int>(cropRect.height), base->Height()});
    for (int row = bottom; row < top; ++row)
        for (int column = left; column < right; ++column) {
            Color over = composite->GetPixel(column - x, row - y);
            base->SetPixel(column, row, Lerp(base->GetPixel(column, row), over, over.a));
        }
}

void MergeTexture(const Ptr<Texture>& base, const Ptr<Texture>& composite, int x, int y) {
    if (!base) return;
    MergeTexture(base, composite, {0, 0, static_cast<float>(base->Width()), static_cast<float>(base->Height())}, x, y);
}

Ptr<Texture> InvertAlpha(Texture& texture) {
    return Make(texture.Width(), texture.Height(), [&](int x, int y) {
        Color color = texture.GetPixel(x, y);
        return Color(color.r, color.g, color.b, 1 - color.a);
    });
}

Ptr<Texture> FlipYTexture(Texture& texture) {
    return Make(texture.Width(), texture.Height(),
                [&](int x, int y) { return texture.GetPixel(x, texture.Height() - 1 - y); });
}

Ptr<Texture> FlipXTexture(Texture& texture) {
    return Make(texture.Width(), texture.Height(),
                [&](int x, int y) { return texture.GetPixel(texture.Width() - 1 - x, y); });
}

Ptr<Texture> ResizeTextureCPU(Texture& source, ImageFilterMode filterMode, float scale) {
    Vector2 from(source.Width(), source.Height());
    int width = RoundToInt(from.x * scale), height = RoundToInt(from.y * scale);
    Vector2 ratio = from / Vector2(width, height);
    return Make(width, height, [&](int column, int row) {
        float x = static_cast<float>(column) * ratio.x, y = static_cast<float>(row) * ratio.y;
        switch (filterMode) {
            case ImageFilterMode::Biliner: return Between(source, x, y);
            case ImageFilterMode::Average: return Mean(source, x, y, ratio);
            default:
                return source.GetPixel(std::min(RoundToInt(x), source.Width() - 1),
                                       std::min(RoundToInt(y), source.Height() - 1));
        }
    });
}

Ptr<Texture> ResizeTextureGPU(const Ptr<Texture>& source, float scale) {
    Material material("Custom/Utils/RenderFast");
    return Redraw(source, RoundToInt(static_cast<float>(source->Width()) * scale),
                  RoundToInt(static_cast<float>(source->Height()) * scale), material, Colors::whiteclear);
}

void Point(Texture& texture, int newWidth, int newHeight) {
    Rescale(texture, newWidth, newHeight, Vector2(texture.Width(), texture.Height()) / Vector2(newWidth, newHeight),
            false);
}

void Bilinear(Texture& texture, int newWidth, int newHeight) {
    Rescale(texture, newWidth, newHeight,
            Vector2(texture.Width() - 1, texture.Height() - 1) / Vector2(newWidth, newHeight), true);
}

Ptr<Texture> MergeTextureBlit(const Ptr<Texture>& base, const Ptr<Texture>& combine, const std::string& shaderName) {
    Material material(shaderName);
    material.Set("_CombTex", combine);
    return Redraw(base, base->Width(), base->Height(), material, Colors::blackclear);
}

Ptr<Texture> CreateMask(float width, float height, Rect maskUVRect, float ratio) {
    Vector2 size = Vector2(width, height) * ratio;
    Vector2 from = size * Vector2(maskUVRect.x, maskUVRect.y);
    Vector2 block = size * Vector2(maskUVRect.width, maskUVRect.height);
    auto mask = CreateTexture(static_cast<int>(size.x), static_cast<int>(size.y), Colors::blackclear);
    auto black = CreateTexture(static_cast<int>(block.x), static_cast<int>(block.y), Colors::black);
    MergeTexture(mask, black, static_cast<int>(from.x), static_cast<int>(from.y));
    return mask;
}

}  // namespace Game::TextureUtils
