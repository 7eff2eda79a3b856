#pragma once

#include "engine/ui/Sprite.h"
#include "game/garage/CarInfoContext.h"

namespace Game {

// A card slot of the car, as small as it gets.
class MapArenaSlotContext : public Context {
public:
    Property<Ptr<Sprite>> Icon;
    Property<int> Rarity, Level;
    Property<bool> IsFilled;
    TYPE_OF(MapArenaSlotContext, Context)
};

// What the hub shows. Its controller alone writes it.
class MapArenaScreenContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;  // the one on the stage
    Property<bool> IsClaimedCar;        // it is the player's
    Property<bool> CanClaim;            // it is not, but he has the blueprints
    Property<bool> IsShowChangeCarBtn;
    Property<float> BlueprintProgress;  // towards the next star, or towards the car
    Property<std::string> BlueprintDescription;
    Property<bool> CanUpgradeStars;
    Collection<MapArenaSlotContext> Slots;
    Property<int> CardsMarkerCounter;  // slots that a card waits for
    Property<bool> IsCardsMarker;
    Property<std::string> BlueprintInfoText;                               // which league brings a car that is not his
    Property<int> InventoryMarkerCount, RaceSponsoredPrizesMarkerCounter;  // cards that can rise, missions done
    Property<int> CarListMarkerCount;                                      // cars that something waits for
    Property<bool> IsShowInventoryMarker, IsRaceSponsoredPrizesMarkerCounter, IsShowCarListMarker;
    Property<bool> IsAutoraceOffered;
    Property<int> AutopilotTickets;
    TYPE_OF(MapArenaScreenContext, Context)
};

}  // namespace Game
