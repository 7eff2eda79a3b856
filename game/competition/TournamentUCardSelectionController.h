#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ProfileRaces.h"
#include "game/ui/DialogController.h"

namespace Game {

// A card of the player, and what the car's rating would gain by it.
class TournamentUCardInventoryItem : public Context {
public:
    Property<int> Rarity;
    Property<std::string> Level, CogAddText;
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsInstalled, IsSelected;

    std::function<void(TournamentUCardInventoryItem&)> clickHandler;
    Ptr<CarCardData> cardData;
    int cogAddition = 0;

    void Initialize(const CarData& car, const List<std::string>& currentCards, const Ptr<CarCardData>& card);
    void ClickHandler();
    TYPE_OF(TournamentUCardInventoryItem, Context)
};

class TournamentUCardSelectionContext : public Context {
public:
    Property<std::string> Title;
    Collection<TournamentUCardInventoryItem> Cards;  // the greatest gain first
    Property<bool> CanInstall;                       // else the chosen one can be taken out
    TYPE_OF(TournamentUCardSelectionContext, Context)
};

// Chooses a card for one place, among those that the tournament allows.
class TournamentUCardSelectionController : public DialogController {
public:
    using Selected = std::function<void(const Ptr<CarCardData>& card, int slotIndex)>;  // none: taken out
    void Initialize(const Ptr<TournamentData>& tournament, int slotIndex, const List<std::string>& currentCards,
                    const Ptr<CarData>& car, Selected onCardSelected);
    void NextHandler();
    void OnClickUninstall();
    TYPE_OF(TournamentUCardSelectionController, DialogController)

private:
    void Select(const TournamentUCardInventoryItem& chosen);

    Ptr<TournamentUCardSelectionContext> context;
    int slotIndex = 0;
    std::string currentCard;
    Selected onCardSelected;
};

}  // namespace Game
