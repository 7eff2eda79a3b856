#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ProfileRaces.h"
#include "game/ui/DialogController.h"

namespace Game {

class TournamentCarSlotItem : public Context {
public:
    Property<bool> HasCard;
    Property<Ptr<Sprite>> CardImage;
    void Initialize(const std::string& card);
    TYPE_OF(TournamentCarSlotItem, Context)
};

// A car with the cards of its last race in this tournament.
class TournamentCarItem : public Context {
public:
    Property<Ptr<Texture>> Image;
    Property<std::string> Name, CogText;  // "140 + 12": the second part comes from the cards
    Property<bool> IsSelected;
    Collection<TournamentCarSlotItem> Slots;

    std::function<void(TournamentCarItem&)> clickHandler;
    Ptr<CarData> carData;
    int cogBase = 0;

    void Initialize(const TournamentData& tournament, const Ptr<CarData>& car);
    void ClickHandler();
    TYPE_OF(TournamentCarItem, Context)
};

class TournamentCarSelectionContext : public Context {
public:
    Collection<TournamentCarItem> Cars;  // the strongest first
    Property<bool> CanGoOn;
    TYPE_OF(TournamentCarSelectionContext, Context)
};

// Which car drives the next race of the tournament.
class TournamentCarSelectionController : public DialogController {
public:
    void Initialize();
    void NextHandler();
    TYPE_OF(TournamentCarSelectionController, DialogController)

private:
    void FilterCars();
    void Select(const TournamentCarItem& chosen);

    Ptr<TournamentCarSelectionContext> context;
    Ptr<TournamentData> tournament;
    Ptr<TournamentConfig> tournamentConfig;
};

}  // namespace Game
