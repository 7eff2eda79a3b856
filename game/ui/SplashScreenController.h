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
// Both run as tasks of this controller. Who waits for an overlay that another one replaces, is dropped: its transition
// is out of date. A cover whose transition is dropped with its dialog or screen goes by itself.
class SplashScreenController : public Singleton<SplashScreenController> {
public:
    Action onShow, onHide;
    std::function<Started<>()> workBelow;  // starts what has to be done each time it is up: it waits for that a while

    // Nothing when an overlay is up, unless forced and of another type.
    Started<> ShowByType(SplashScreenType type, bool forced = false, ScreenData data = {});
    Started<> Hide();
    void HideImmidiately();
    void ShowGameLoad();
    bool IsActive() const { return static_cast<bool>(current); }
    SplashScreenAnimator* Current() const { return current.Get(); }

    void OnFrame() override;
    TYPE_OF(SplashScreenController, Component)

private:
    Task<> Show(SplashScreenType type, ScreenData data);
    Task<> HideRoutine();
    SplashScreenAnimator& Open(SplashScreenType type);
    bool IsTransitionAlive() const;

    Ref<SplashScreenAnimator> current;
    Started<> showing, hiding;
    std::vector<std::weak_ptr<Tasks::Run>> transitions;  // that waited for the current one
    float forgotten = 0;                                 // seconds in which nobody was at work below it
    SplashScreenType currentType = SplashScreenType::DEFAULT;
};

}  // namespace Game
