#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Engine {
class Animator;
class CanvasGroup;
}  // namespace Engine

// Hints of the tutorial race: the race stands still until the player does what they ask for.
namespace Game {

class CarInput;

class TutorialUi : public Component {
public:
    virtual void Hide();
    void OnAppearAnimationFinished() { isShown = true; }
    void OnHideAnimationFinished() { Object().Destroy(); }

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(TutorialUi, Component)

protected:
    virtual bool IsDone() = 0;  // the gesture was made; leaves it in the input, for the car
    Ref<Animator> animator;
    Ref<CarInput> input;  // of the player

private:
    Ref<CanvasGroup> group;
    bool isShown = false, isHidden = false;
};

class NitroTutorial : public TutorialUi {
public:
    TYPE_OF(NitroTutorial, TutorialUi)

protected:
    bool IsDone() override;

private:
    float shownTime = 0;  // seconds
};

// Those that have a side.
class SideTutorial : public TutorialUi {
public:
    bool isLeft = false;
    TYPE_OF(SideTutorial, TutorialUi)

protected:
    bool IsSteered();  // to that side; a thumb that rests on the other one steers no more
};

class DriftTutorial : public SideTutorial {
public:
    void OnEnabled() override;
    TYPE_OF(DriftTutorial, SideTutorial)

protected:
    bool IsDone() override;

private:
    const char* Request() const;
    void OnRequest() { isAsked = true; }
    bool isAsked = false;  // by a button, which speaks to the car itself
};

// To keep drifting: by steering to that side, or by whatever began the drift and is still held.
class DriftHoldTutorial : public DriftTutorial {
public:
    TYPE_OF(DriftHoldTutorial, DriftTutorial)

protected:
    bool IsDone() override;
};

class LeftTurnTutorial : public SideTutorial {  // a turn to either side
public:
    TYPE_OF(LeftTurnTutorial, SideTutorial)

protected:
    bool IsDone() override;
};

// Stands in the way of nothing: the race goes on, and any key or touch sends it away.
class RaceTutorial1 : public TutorialUi {
public:
    void Hide() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(RaceTutorial1, TutorialUi)

protected:
    bool IsDone() override;
};

}  // namespace Game
