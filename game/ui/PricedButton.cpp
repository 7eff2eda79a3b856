#include "game/ui/PricedButton.h"

#include <utility>

#include "engine/core/ValueTypes.h"
#include "engine/ui/Button.h"
#include "game/ui/KeyButton.h"

namespace Game {

FIELDS(PricedButton, (canPay, Set<&PricedButton::SetCanPay>()), normal, pressed)

void PricedButton::SetCanPay(const bool& value) {
    if (canPay == value) return;
    canPay = value;
    auto& button = Object().Get<Button>();
    std::swap(button.normal, normal);
    std::swap(button.pressed, pressed);
    std::swap(button.careful, careful);
    std::swap(Object().Get<ButtonSoundController>().soundActive, sound);
    Object().Get<KeyButton>().SetEnabled(canPay);
    for (Graphic* graphic : Object().FindChild("Content")->FindAll<Graphic>(true))
        graphic->SetColour(ParseColor(canPay ? "Ink" : "White"));
    button.SetInteractable(button.interactable);  // shows it
}

}  // namespace Game
