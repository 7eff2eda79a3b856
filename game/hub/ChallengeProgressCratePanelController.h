#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

namespace Game {

class ChallengeMarkContext : public Context {  // one of the wins that the crate asks for
public:
    Property<std::string> Number;
    Property<bool> IsWon;
    TYPE_OF(ChallengeMarkContext, Context)
};

class ChallengeProgressCratePanelContext : public Context {
public:
    Property<std::string> ProgressTitle, LeagueTitle;  // "Challenges 3/5"
    Property<Ptr<Sprite>> CrateIcon;
    Property<bool> CanClaimPrize;
    Collection<ChallengeMarkContext> Marks;
    TYPE_OF(ChallengeProgressCratePanelContext, Context)
};

// How far the won challenges have come towards their crate.
class ChallengeProgressCratePanelController : public Component {
public:
    void UpdateContent();
    void CrateInfoHandler();
    void ClaimMainPrizeHandler();
    void OnEnabled() override;
    TYPE_OF(ChallengeProgressCratePanelController, Component)
};

}  // namespace Game
