#pragma once

#include "engine/ui/Image.h"
#include "game/Game.h"

namespace Game {

// Uncovers a group when the splash overlay goes, and covers it again when the next one comes: the mask fills, and a
// colour over the group fades.
class MaskedGroupAnimation : public Component {
public:
    float delayAppear = 0, delayHide = 0;  // game seconds after the overlay began to go or come
    float speed = 1;                       // 1: a whole turn takes a second
    Ref<Image> mask;                       // a filled one, beside a Mask
    Ref<Image> overlay;                    // may be none

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    TYPE_OF(MaskedGroupAnimation, Component)

private:
    void OnSplashScreenHide();
    void OnSplashScreenShow();
    void AppearWithDelay() { wanted = 1; }
    void HideWithDelay() { wanted = 0; }
    void Show(float part);
    float shown = 0, wanted = 0;  // parts of the group
};

}  // namespace Game
