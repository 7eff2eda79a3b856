#include "game/presentation/CarMaterialNumber.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Font.h"
#include "engine/ui/UiAtlas.h"
#include "game/frame/TextureUtils.h"
#include "game/rules/CarDataExtensions.h"

namespace Game {

namespace {

constexpr const char* DefaultText = "BR1S-V4NE";
constexpr size_t Longest = 10;
constexpr int CanvasWidth = 512, CanvasHeight = 256, Lift = 8;
constexpr Color Clear{1, 1, 1, 0};

}  // namespace

void CarMaterialNumber::UpdateTextures() {
    if (!mainTex) mainTex = TextureUtils::LoadTexture("Textures/Cars/Common/Numbers/DIF", Wrap::Clamp);
    std::string text = Car->Nickname.empty() ? DefaultText : Car->Nickname;
    if (numberTex && text == currentNickname) return;
    currentNickname = text;
    numberTex = TextureUtils::CreateTexture(CanvasWidth, CanvasHeight, Clear, true);
    Ptr<Texture> letters = TextToTexture::GetTextureWithText(CarDataExtensions::OnPlate(text).substr(0, Longest));
    TextureUtils::MergeTexture(numberTex, letters, (CanvasWidth - letters->Width()) / 2,
                               (CanvasHeight - letters->Height()) / 2 + Lift);
}

void CarMaterialNumber::Apply() {
    Material->Set("_MainTex", mainTex);
    Material->Set("_NumTex", numberTex);
}

Ptr<Texture> TextToTexture::GetTextureWithText(const std::string& text, int size) {
    const Ptr<Font> font = Font::Load("Fonts/LicPlateFont");
    auto pixels = static_cast<float>(size);
    float width = 1, low = 0, high = 1;
    for (char letter : text) {
        if (!font->Has(static_cast<unsigned char>(letter))) continue;
        const Font::Letter& picture = font->Picture(static_cast<unsigned char>(letter), pixels);
        width += font->Advance(static_cast<unsigned char>(letter)) * pixels;
        low = std::min(low, picture.corner.y);
        high = std::max(high, picture.corner.y + picture.size.y);
    }
    Ptr<Texture> drawn = TextureUtils::CreateTexture(static_cast<int>(width) + 1, static_cast<int>(high - low), Clear);
    float pen = 0;
    for (char letter : text) {
        if (!font->Has(static_cast<unsigned char>(letter))) continue;
        const Font::Letter picture = font->Picture(static_cast<unsigned char>(letter), pixels);
        Texture& atlas = *UiAtlas::Shared().GetTexture();
        int fromX = RoundToInt(picture.uv.x * static_cast<float>(atlas.Width()));
        int fromY = RoundToInt(picture.uv.y * static_cast<float>(atlas.Height()));
        int toX = static_cast<int>(std::max(0.f, pen + picture.corner.x)),
            toY = static_cast<int>(picture.corner.y - low);
        for (int y = 0; y < static_cast<int>(picture.size.y); ++y)
            for (int x = 0; x < static_cast<int>(picture.size.x) && toX + x < drawn->Width(); ++x)
                if (Color color = atlas.GetPixel(fromX + x, fromY + y); color.a > 0)
                    drawn->SetPixel(toX + x, toY + y, {1, 1, 1, color.a});
        pen += font->Advance(static_cast<unsigned char>(letter)) * pixels;
    }
    return drawn;
}

}  // namespace Game
