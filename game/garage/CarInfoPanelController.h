#pragma once

#include "engine/core/Events.h"
#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"

namespace Game {

class ProfileResourcesChangedEvent;

// A car's rating within its tech level.
class CogIconPanelContext : public Context {
public:
    Property<Ptr<Sprite>> CogIcon, ClassIcon;
    Property<Color> Color1, Color2, ClassColor;  // of the tech level, and of the car's rarity
    Property<std::string> Cog;
    Property<float> Progress;  // towards the next tech level
    void ShowCog(const CarData& car);
    TYPE_OF(CogIconPanelContext, Context)
};

// Follows the active car.
class CogIconPanelController : public Component {
public:
    void UpdateContext();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CogIconPanelController, Component)
};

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
    void OnDisabled() override;
    TYPE_OF(CarInfoPanelController, Component)

private:
    void Listen(void (*change)(const std::string& event, const EventHandler& listener));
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
