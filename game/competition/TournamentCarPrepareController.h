#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ProfileRaces.h"
#include "game/ui/DialogController.h"

namespace Game {

// A place for a card, for this race only.
class TournamentCarPrepareSlot : public Context {
public:
    Property<bool> HasCard, CanInstall;
    Property<std::string> Type, Level, CanInstallText;  // how many cards of the player fit
    Property<int> Rarity;
    Property<Ptr<Sprite>> Icon;

    std::function<void(int slotIndex)> clickHandler;
    int slotIndex = 0;

    void UpdateWith(const TournamentConfig& config, const std::string& card);
    void ClickHandler();
    TYPE_OF(TournamentCarPrepareSlot, Context)

private:
    int canInstallCards = 0;
};

class TournamentCarPrepareContext : public Context {
public:
    Property<Ptr<Texture>> CarImage;
    Property<std::string> Name, CogText, CogMinText, CogMaxText;
    Property<bool> CanStart;
    Collection<TournamentCarPrepareSlot> Slots;
    TYPE_OF(TournamentCarPrepareContext, Context)
};

// Cards for the next race of the tournament. The car keeps its own.
class TournamentCarPrepareController : public DialogController {
public:
    void Initialize(const Ptr<TournamentData>& tournament, const Ptr<CarData>& car);
    void NextHandler();
    TYPE_OF(TournamentCarPrepareController, DialogController)

private:
    void UpdateCog();
    void SlotSelectionHandler(int slotIndex);
    void CardSelectedHandler(const Ptr<CarCardData>& card, int slotIndex);

    Ptr<TournamentCarPrepareContext> context;
    Ptr<TournamentData> tournament;
    Ptr<TournamentConfig> tournamentConfig;
    Ptr<CarData> carData;
    List<std::string> currentCards;
};

}  // namespace Game
