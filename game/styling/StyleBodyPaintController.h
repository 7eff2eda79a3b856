#pragma once

#include "game/styling/StylingScreen.h"

namespace Game {

// Body paint: the colours that the maker chose, or any colour in one of three finishes.
class StyleBodyPaintController : public StylingScreen {
public:
    void Initialize(const ScreenData& data) override;
    void MetallicButtonHander() { PaintButtonHandler(PaintType::Metallic); }
    void MattButtonHandler() { PaintButtonHandler(PaintType::Matted); }
    void ChromeButtonHandler() { PaintButtonHandler(PaintType::Chrome); }
    TYPE_OF(StyleBodyPaintController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    void PaintButtonHandler(PaintType finish);
    std::string Current() const;
};

}  // namespace Game
