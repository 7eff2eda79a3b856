#pragma once

#include "game/styling/StylingScreen.h"

namespace Engine {
class InputField;
}

namespace Game {

class StyleScreenContext : public StylingContext {
public:
    StyleScreenContext();
    Property<int> TotalStyle;      // style points
    Property<std::string> Decor;   // the finish of what isn't painted
    Property<bool> IsTryingPacks;  // the dialog has the room
    Property<std::string> Title;
    Property<std::string> Plate;     // beside its field: what that is, or what it takes
    Property<bool> IsShowBtnReturn;  // from the open strip; else the button in its place leaves the screen
    TYPE_OF(StyleScreenContext, StylingContext)
};

// Where styling begins: windows, trim, number plate and vinyl packs; the rest has screens of its own.
class StyleScreenController : public StylingScreen {
public:
    Ref<InputField> number;
    Ptr<CarData> originalCarData;  // as it was when styling began

    void Initialize(const ScreenData& data) override;
    void GlassPaintButtonHandler();
    void OnReturn();               // closes the strip
    Task<> VinylsButtonHandler();  // ready-made packs
    void DecorPaintButtonHandler();
    void BodyPaintButtonHandler();
    void WheelsButtonHandler();
    void ObvesyButtonHandler();  // bumpers
    void DecalsButtonHandler();  // the vinyl editor
    void OnNumberTextChangedHandler();
    void OnNumberTextEditEndedHandler();

    void OnEnabled() override;
    TYPE_OF(StyleScreenController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    enum Strip { None, Glass = 2 };
    void Open(ScreenType type);
    void TurnFromPlate();
    void ShowStyle();
    Ptr<StyleScreenContext> style;
};

}  // namespace Game
