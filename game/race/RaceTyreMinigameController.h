#pragma once

#include <array>

#include "engine/input/Keys.h"
#include "engine/ui/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "game/ui/DialogController.h"

namespace Game {

class RacePhaseChangedEvent;
class StartDragPlayerCarModifier;

// Before a drag race: wiping the way that the arrow shows, or its key, spins the wheels, and warm tyres have more grip.
class RaceTyreMinigameController : public DialogController {
public:
    Ref<CanvasGroup> FirstGroup, SecondGroup;  // the offer, and the game
    Ref<Animator> SwipeHint;                   // points down by itself
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> way;  // the plate that asks for it
    Ref<Label> wayText;
    bool isSkipped = false, isStarted = false;

    void StartGame();
    void SkipGame();
    void EndGame();
    void Hide();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(RaceTyreMinigameController, DialogController)

private:
    static constexpr float FADEOUT_TIME = 0.3f, ACCUMULATION_SPEED = 1.2f;
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void FollowFingers(bool counts);
    void OnSwipe(Vector2 delta);
    Task<> Fade(Ref<CanvasGroup> group, bool in);
    Task<> HideAndClose();

    Started<> offer;  // while it comes
    Ptr<StartDragPlayerCarModifier> startDragPlayerCarModifier;
    float percent = 0;
    Vector2 desired{0, -1};  // the way to wipe
    Engine::Key desiredKey = Key::Down, desiredPadKey = Key::PadDown;
    bool isListening = false;
    std::array<Vector2, 10> fingersBegan{};
};

}  // namespace Game
