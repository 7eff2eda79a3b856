#include "game/ui/SplashScreenAnimator.h"

#include "engine/core/Time.h"

namespace Game {

FIELDS(SplashScreenAnimator, Bg)
FIELDS(SplashScreen1Animator, Content)
FIELDS(SplashScreen2Animator)
FIELDS(SplashScreen3Animator, Content)

Task<> SplashScreenAnimator::Fade(float seconds, bool in, bool gameTime) {
    auto now = [gameTime] { return gameTime ? Time::Game() : Time::Real(); };
    float before = 0, t = 0;
    for (double stamp = now();;) {
        double time = now();
        before = t;
        t += static_cast<float>(time - stamp);
        stamp = time;
        if (t > seconds && before < seconds) t = seconds;
        if (t > seconds) co_return;
        float part = Clamp01(t / seconds);
        Bg->SetAlpha(in ? part : 1 - part);
        co_await NextFrame();
    }
}

Task<> SplashScreen1Animator::Show() {
    Content->SetActive(false);
    co_await Fade(ANIMATION_TIME, true);
    Content->SetActive(true);
}
Task<> SplashScreen1Animator::Hide() {
    Content->SetActive(false);
    co_await Fade(ANIMATION_TIME, false);
}
void SplashScreen1Animator::ShowAtOnce() {
    Bg->SetAlpha(1);
    Content->SetActive(true);
}

void SplashScreen2Animator::ShowAtOnce() { Bg->SetAlpha(1); }

Task<> SplashScreen3Animator::Through(bool contentAfter) {
    if (contentAfter) Content->SetActive(false);
    co_await Fade(ANIMATION_TIME, true, true);
    Content->SetActive(contentAfter);
    co_await Fade(ANIMATION_TIME, false, true);
}
void SplashScreen3Animator::ShowAtOnce() {
    Bg->SetAlpha(0);
    Content->SetActive(true);
}

}  // namespace Game
