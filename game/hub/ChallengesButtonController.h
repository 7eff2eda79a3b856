#pragma once

#include "engine/scene/Context.h"
#include "game/Game.h"

namespace Game {

class ChallengesButtonContext : public Context {
public:
    Property<int> ChallengeMarkerCount;  // that wait, with their crate
    Property<bool> IsShowChallengeMarker;
    TYPE_OF(ChallengesButtonContext, Context)
};

// The hub's way to the challenges of today.
class ChallengesButtonController : public Component {
public:
    void OnClickStartChallenge();
    void OnEnabled() override;
    TYPE_OF(ChallengesButtonController, Component)

private:
    void UpdateMarker();
};

}  // namespace Game
