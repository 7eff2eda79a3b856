#pragma once

#include "engine/ui/Canvas.h"
#include "game/Game.h"
#include "game/ui/ScreenController.h"

namespace Game {

// At the root of every overlay template: how it comes and goes.
class SplashScreenAnimator : public Component {
public:
    static constexpr float ANIMATION_TIME = 0.15f;

    virtual Task<> Show() = 0;
    virtual Task<> Hide() = 0;
    virtual void ShowAtOnce() = 0;  // as Show leaves it, inside the call

    Ref<CanvasGroup> Bg;
    TYPE_OF(SplashScreenAnimator, Component)

protected:
    // From 0 to 1 of `seconds`, the last step exactly 1. Real time goes on while the game is paused.
    Task<> Fade(float seconds, bool in, bool gameTime = false);
};

class SplashScreen1Animator : public SplashScreenAnimator {  // the content comes after the background
public:
    Task<> Show() override;
    Task<> Hide() override;
    void ShowAtOnce() override;
    Ref<SceneObject> Content;
    TYPE_OF(SplashScreen1Animator, SplashScreenAnimator)
};

class SplashScreen2Animator : public SplashScreenAnimator {  // a short fade
public:
    static constexpr float FadeTime = 0.05f;
    Task<> Show() override { return Fade(FadeTime, true); }
    Task<> Hide() override { return Fade(FadeTime, false); }
    void ShowAtOnce() override;
    TYPE_OF(SplashScreen2Animator, SplashScreenAnimator)
};

class SplashScreen3Animator : public SplashScreenAnimator {  // through the background and out again, in game time
public:
    Task<> Show() override { return Through(true); }
    Task<> Hide() override { return Through(false); }
    void ShowAtOnce() override;
    Ref<SceneObject> Content;
    TYPE_OF(SplashScreen3Animator, SplashScreenAnimator)

private:
    Task<> Through(bool contentAfter);
};

// What fills an overlay with the data that it was shown with: the intros of the race kinds.
class SplashScreenContent {
public:
    virtual ~SplashScreenContent() = default;
    virtual void Initialize(const ScreenData& data) = 0;
};

}  // namespace Game
