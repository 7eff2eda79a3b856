#pragma once

#include "game/styling/StylingScreen.h"

namespace Engine {
class InputField;
}

namespace Game {

class StyleScreenContext : public StylingContext {
public:
    Property<int> TotalStyle;     // style points
    Property<std::string> Decor;  // the finish of what isn't painted
    TYPE_OF(StyleScreenContext, StylingContext)
};

// Where styling begins: windows, trim, number plate and vinyl packs; paint and wheels have screens of their own.
class StyleScreenController : public StylingScreen {
public:
    Ref<InputField> number;

    void Initialize(const ScreenData& data) override;
    void GlassPaintButtonHandler();
    void VinylsButtonHandler();
    void DecorPaintButtonHandler();
    void BodyPaintButtonHandler();
    void WheelsButtonHandler();
    void OnNumberTextChangedHandler();
    void OnNumberTextEditEndedHandler();

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(StyleScreenController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    enum Strip { None, Vinyls, Glass };
    void ShowStyle();
    Ptr<StyleScreenContext> style;
};

}  // namespace Game
