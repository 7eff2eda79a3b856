#pragma once

#include "game/competition/CompetitionCarSelectionController.h"
#include "game/garage/UCardComboPanel.h"

namespace Game {

// A place for a card, for this race only.
class CompetitionCardSlot : public Context {
public:
    Property<bool> HasCard, CanInstall;
    Property<std::string> Type, Level, CanInstallText;  // how many cards of the player fit
    Property<int> Rarity;
    Property<Ptr<Sprite>> Icon, Brand;

    std::function<void(int slotIndex)> clickHandler;
    int slotIndex = 0;

    void UpdateWith(const EntryRules& rules, const std::string& card);
    void ClickHandler();
    TYPE_OF(CompetitionCardSlot, Context)

private:
    int canInstallCards = 0;
};

class CompetitionCarPrepareContext : public Context {
public:
    Property<Ptr<CompetitionCarItem>> Car;
    Property<std::string> CogText, CogMinText, CogMaxText;
    Property<std::string> Rate;  // what is at stake; empty where nothing is
    Property<Ptr<Sprite>> RateIcon;
    Property<bool> CanStart, CanChangeCar, HasRate;
    Property<bool> IsBare;     // it could start without any card, though some would fit
    Property<bool> IsCareful;  // there is something to read before it starts
    Collection<CompetitionCardSlot> Slots;
    TYPE_OF(CompetitionCarPrepareContext, Context)
};

// Cards for the next race. The car keeps its own.
class CompetitionCarPrepareController : public CompetitionDialog {
public:
    Ref<UCardComboPanel> comboPanel;
    void Initialize(const Ptr<Competition>& competition, const Ptr<CarData>& car);
    void OnClickCar();  // in a duel another one may be chosen here
    void NextHandler();
    TYPE_OF(CompetitionCarPrepareController, CompetitionDialog)

private:
    void ShowCar(const Ptr<CarData>& car);
    void UpdateCog();
    void SlotSelectionHandler(int slotIndex);
    void CardSelectedHandler(const Ptr<CarCardData>& card, int slotIndex);

    Ptr<CompetitionCarPrepareContext> context;
    Ptr<Competition> competition;
    Ptr<CarData> carData;
    List<std::string> currentCards;
};

}  // namespace Game
