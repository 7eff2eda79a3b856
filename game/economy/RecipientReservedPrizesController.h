#pragma once

#include "engine/scene/Template.h"
#include "game/rules/ReservedPrizes.h"

namespace Game {

class ProfileResourcesChangedEvent;

// Hands out what was won, whenever the hub appears. All of it is the player's at once; icons that fly to the counters
// only tell, and each counter moves when its first icon lands.
class RecipientReservedPrizesController : public Component {
public:
    float animationTime = 0.5f;           // of a flight
    bool usingOnResourcesUpdated = true;  // other changes move the counters too
    int SILVER_ALIQUOT = 25, GOLD_ALIQUOT = 5, EXP_ALIQUOT = 10, RATING_ALIQUOT = 10;  // for one icon
    Ptr<Template> icon;
    Ref<SceneObject> animationPanel, startPos;  // where icons live, and where they begin
    Ref<SceneObject> silverPos, goldPos, expPos, leaguePos, carPos, chipsPos;
    List<Ref<SceneObject>> cratesPos;             // by slot
    List<Ref<SceneObject>> cratesStaticSlotsPos;  // league points fill them, too
    Ref<SceneObject> pathToGloryPos;              // and lead on there
    Ref<SceneObject> tabBlocker;                  // keeps the tabs from being pressed while icons fly

    void CheckReservedPrizes();
    void UpdateAll();
    bool IsPaying() const;  // until the last icon has landed
    // The player is in the hub, no window is open, and none of a new level or a crate without a place is to come.
    static bool IsAllTold();
    void OnEnabled() override;
    TYPE_OF(RecipientReservedPrizesController, Component)

private:
    struct Flight {
        const char* resource;
        int perIcon;
        Ref<SceneObject> target;
        const char* event;                 // when the first one lands
        List<Ref<SceneObject>> also = {};  // where one more flies with each
    };
    Task<> ApplyPrizes(ReservedPrizes::Payout payout);
    Task<> Animate(Flight flight, int amount);
    Task<> NextIcon();
    void Launch(const std::string& picture, SceneObject& target, std::function<void()> onArrival, bool inverse);
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void SetPaying(bool paying);
    bool isPaying = false;
    double nextIcon = 0;  // game seconds
    Started<> showing;
};

}  // namespace Game
