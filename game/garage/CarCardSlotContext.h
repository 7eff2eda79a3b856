#pragma once

#include "engine/core/Events.h"
#include "engine/scene/Context.h"
#include "game/data/CarData.h"

namespace Game {

// A card is held over the slots, or let go: what it would change is shown meanwhile.
class CarCardDragEvent : public Event {
public:
    static constexpr const char* ID = "CarCardDragEvent";
    CarCardDragEvent(Ptr<CarCardData> card, bool state) : Event(ID), cardData(std::move(card)), state(state) {}
    Ptr<CarCardData> cardData;
    bool state;
};

// One of the six slots of the active car, and whether something better waits for it.
class CarCardSlotContext : public Context {
public:
    Property<std::string> Title;
    Property<bool> IsEmtpy, IsFilled;
    Property<bool> IsMarker, IsMarkerAnimated;
    Property<std::string> MarkerCount;
    Property<bool> IsSelected;
    Property<int> SlotLevel;

    int SlotIndex = 0;
    List<std::string> newCardsList;  // of a filled slot: those that its mark tells of

    void Initialize(int index);
    void Update(bool showAnimatedMarkers);  // they call while no slot is chosen
    TYPE_OF(CarCardSlotContext, Context)
};

}  // namespace Game
