#pragma once

#include "engine/scene/Action.h"
#include "game/frame/Singleton.h"
#include "game/frame/SplashScreenType.h"
#include "game/ui/SplashScreenAnimator.h"

namespace Game {

// The cover over screen changes, scene loads and race starts; one is up at a time. Showing one is also the moment of
// the periodic save. A transition shows one and waits, changes the screen, and the new screen hides it:
//
//     co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
//     UiController::Instance()->ShowScreen(ScreenType::Garage, id);
//
// Both run as tasks of this controller, so a caller that is stopped never leaves a cover up. Who waits for an overlay
// that another one replaces, is dropped: its transition is out of date.
class SplashScreenController : public Singleton<SplashScreenController> {
public:
    Action onShow, onHide;

    // Nothing when an overlay is up, unless forced and of another type.
    Started<> ShowByType(SplashScreenType type, bool forced = false, ScreenData data = {});
    Started<> Hide();
    void HideImmidiately();
    void ShowGameLoad();
    bool IsActive() const { return static_cast<bool>(current); }
    SplashScreenAnimator* Current() const { return current.Get(); }

    TYPE_OF(SplashScreenController, Component)

private:
    Task<> Show(SplashScreenType type, ScreenData data);
    Task<> HideRoutine();
    SplashScreenAnimator& Open(SplashScreenType type);

    Ref<SplashScreenAnimator> current;
    SplashScreenType currentType = SplashScreenType::DEFAULT;
};

}  // namespace Game
