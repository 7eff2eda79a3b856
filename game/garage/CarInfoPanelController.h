#pragma once

#include "game/garage/CogIconPanelController.h"

namespace Game {

class ProfileResourcesChangedEvent;

class CarInfoPanelContext : public CogIconPanelContext {
public:
    Property<std::string> RankText;
    Property<int> RankCurrentPoints;
    Property<float> RankCurrentProgress;
    Property<bool> IsShowRankPrize;
    Property<Ptr<Sprite>> ImagePrizeNext;
    Property<bool> IsMarkerRank;  // a prize waits
    TYPE_OF(CarInfoPanelContext, CogIconPanelContext)
};

// Rating and racing rank of a car. Points that it wins are counted up.
class CarInfoPanelController : public Component {
public:
    bool autoUpdate = true;  // with the active car
    bool usingOnResourcesUpdated = true;
    float animationTime = 1;  // seconds
    void UpdateContext(bool withAnimation);
    void UpdateContext(const Ptr<CarData>& car, bool withAnimation);
    void OnClickRank();
    void OnEnabled() override;
    TYPE_OF(CarInfoPanelController, Component)

private:
    void OnActiveCarChanged() { UpdateContext(false); }
    void OnTechUpdated();
    void OnRankUpdated() { UpdateRank(true); }
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void UpdateRank(bool withAnimation);
    Task<> RankAnimation(int from, int to);
    void ShowRank(int points);
    Ptr<CarData> carData;
};

}  // namespace Game
