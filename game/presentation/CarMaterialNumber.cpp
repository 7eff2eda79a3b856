#include "game/presentation/CarMaterialNumber.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Font.h"
#include "game/frame/TextureUtils.h"
#include "game/rules/CarDataExtensions.h"

namespace Game {

namespace {

constexpr const char* DefaultText = "BR1S-V4NE";
constexpr int CanvasWidth = 512, CanvasHeight = 256, Lift = 8;
constexpr int LetterSize = 90, WidestText = 460;  // wider ones would run over the plate's frame
constexpr Color Clear{1, 1, 1, 0};

}  // namespace

void CarMaterialNumber::UpdateTextures() {
    if (!mainTex) mainTex = TextureUtils::LoadTexture("Textures/Cars/Common/Numbers/DIF", Wrap::Clamp);
    std::string text = Car->Nickname.empty() ? DefaultText : Car->Nickname;
    if (numberTex && text == currentNickname) return;
    currentNickname = text;
    numberTex = TextureUtils::CreateTexture(CanvasWidth, CanvasHeight, Clear, true);
    const std::string shown = CarDataExtensions::OnPlate(text).substr(0, CarDataExtensions::LongestPlate);
    Ptr<Texture> letters = TextToTexture::GetTextureWithText(shown, LetterSize);
    if (letters->Width() > WidestText)
        letters = TextToTexture::GetTextureWithText(shown, LetterSize * WidestText / letters->Width());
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
    struct Drawn {
        Font::Letter place;
        std::vector<uint8_t> rgba;
        float pen;
    };
    std::vector<Drawn> letters;
    float pen = 0, low = 0, high = 1;
    for (char letter : text) {
        const auto code = static_cast<unsigned char>(letter);
        if (!font->Has(code)) continue;
        Drawn& one = letters.emplace_back();
        one.rgba = font->Draw(code, pixels, one.place);
        one.pen = pen;
        pen += font->Advance(code) * pixels;
        low = std::min(low, one.place.corner.y);
        high = std::max(high, one.place.corner.y + one.place.size.y);
    }
    Ptr<Texture> drawn = TextureUtils::CreateTexture(static_cast<int>(pen) + 2, static_cast<int>(high - low), Clear);
    for (const Drawn& one : letters) {
        const int width = static_cast<int>(one.place.size.x), height = static_cast<int>(one.place.size.y);
        const int toX = static_cast<int>(std::max(0.f, one.pen + one.place.corner.x)),
                  toY = static_cast<int>(one.place.corner.y - low);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width && toX + x < drawn->Width(); ++x)
                if (uint8_t alpha = one.rgba[(static_cast<size_t>(y) * width + x) * 4 + 3])
                    drawn->SetPixel(toX + x, toY + y, {1, 1, 1, static_cast<float>(alpha) / 255});
    }
    return drawn;
}

}  // namespace Game
