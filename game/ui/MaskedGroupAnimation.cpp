#include "game/ui/MaskedGroupAnimation.h"

#include "engine/core/Time.h"
#include "game/ui/SplashScreenController.h"

namespace Game {

FIELDS(MaskedGroupAnimation, delayAppear, delayHide, speed, mask, overlay)

void MaskedGroupAnimation::Show(float part) {
    shown = part;
    mask->SetFill(part);
    if (!overlay) return;
    Color colour = overlay->colour;
    colour.a = 1 - part;
    overlay->SetColour(colour);
}

void MaskedGroupAnimation::OnCreated() { Show(wanted = IsEnabled() ? 0 : 1); }

void MaskedGroupAnimation::OnEnabled() {
    auto* splash = SplashScreenController::IsInstantiated() ? SplashScreenController::Instance() : nullptr;
    if (splash) {
        splash->onHide.Add(this, &MaskedGroupAnimation::OnSplashScreenHide);
        splash->onShow.Add(this, &MaskedGroupAnimation::OnSplashScreenShow);
    }
    if (!splash || !splash->IsActive()) OnSplashScreenHide();
}

void MaskedGroupAnimation::OnDisabled() {
    if (!SplashScreenController::IsInstantiated()) return;
    SplashScreenController::Instance()->onHide.Remove(*this);
    SplashScreenController::Instance()->onShow.Remove(*this);
}

// The last of the two counts, whatever their delays are.
void MaskedGroupAnimation::OnSplashScreenHide() {
    CancelInvoke();
    Invoke(&MaskedGroupAnimation::AppearWithDelay, delayAppear);
}
void MaskedGroupAnimation::OnSplashScreenShow() {
    CancelInvoke();
    Invoke(&MaskedGroupAnimation::HideWithDelay, delayHide);
}

void MaskedGroupAnimation::OnFrame() {
    if (shown != wanted) Show(MoveTowards(shown, wanted, speed * Time::Delta()));
}

}  // namespace Game
