#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Canvas.h"
#include "game/ui/DialogController.h"

namespace Game {

// Leads through the hub: each step explains a place and goes there when its button is pressed. A step that has nothing
// to show is passed over.
class HubTour : public DialogController {
public:
    static void PlayAll();  // both parts, in turn

    List<Ref<CanvasGroup>> panels;  // one for each step
    float animation_time = 0.3f;    // seconds, of a fade

    void OnClickNext() { isPressed = true; }
    void OnCreated() override;
    void OnStart() override;
    void OnDisabled() override;
    TYPE_OF(HubTour, DialogController)

protected:
    struct Step {
        std::function<bool()> isThere;  // none: always
        std::function<Task<>()> go;     // none: it only explains
        float pause = 0;                // seconds before it comes
    };
    virtual std::vector<Step> Steps() { return {}; }
    Task<> OpenCrate();

    static constexpr float Pause = 0.5f;

private:
    Task<> Play();
    Task<> Fade(Ref<CanvasGroup> panel, bool isComing);
    bool isPressed = false;
};

// Market, crates, cars, a car that can be claimed.
class MapTutorial : public HubTour {
public:
    TYPE_OF(MapTutorial, HubTour)

protected:
    std::vector<Step> Steps() override;
};

// The hub itself, the leagues, the race.
class MapTutorial2 : public HubTour {
public:
    void Close(bool result) override;
    TYPE_OF(MapTutorial2, HubTour)

protected:
    std::vector<Step> Steps() override;

private:
    void ShowOwnCar();
    bool isFirstCarShown = false;
};

}  // namespace Game
