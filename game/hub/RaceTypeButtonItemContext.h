#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/ProfileProgress.h"
#include "game/rules/RaceOrigin.h"

namespace Game {

// A kind of race with its sponsored mission.
class RaceTypeContext : public Context {
public:
    Property<std::string> Title;
    Property<Ptr<Sprite>> RaceIcon;
    Property<bool> HasMission;
    Property<std::string> TitleMissionsSponsored, Counter;  // "Win races", "1/3"
    Property<float> Progress;
    Property<bool> IsUnlockedPrize;  // the mission is done and its prize waits
    Property<std::string> PrizeText;
    Property<Ptr<Sprite>> PrizeIcon;
    Property<std::string> TimerMissionsSponsored;
    Property<float> TimerProgress;  // of its time

    void Show(RaceOrigin kind);
    void UpdateTimer();
    bool IsMissionOver() const;  // undone: the next refresh brings another one
    TYPE_OF(RaceTypeContext, Context)

protected:
    RaceOrigin type = RaceOrigin::Random;
    Ptr<MissionSponsoredData> data;
};

// The same in a dialog, to be pressed.
class RaceTypeButtonItemContext : public RaceTypeContext {
public:
    Property<bool> IsSelected, IsUnlocked, IsShowNewMarker;
    Property<bool> IsBarred;             // locked, and no prize waits there
    Property<std::string> UnlockPoints;  // league points that open it

    std::function<void(RaceOrigin kind)> OnSelect;
    std::function<void()> actionUpdateButtons;  // after a prize was taken

    void Initialize(RaceOrigin kind);
    void UpdateContext();
    void OnClick();
    void OnPrize();
    RaceOrigin Type() const { return type; }
    TYPE_OF(RaceTypeButtonItemContext, RaceTypeContext)
};

}  // namespace Game
