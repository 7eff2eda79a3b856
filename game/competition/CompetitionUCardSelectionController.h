#pragma once

#include "engine/scene/Context.h"
#include "game/competition/Competition.h"
#include "game/competition/CompetitionDialog.h"
#include "game/garage/TechInfoPanel.h"
#include "game/garage/UCardComboPanel.h"

namespace Game {

// A card of the player, and what the car's rating would gain by it.
class CompetitionUCardItem : public Context {
public:
    Property<std::string> CogAddText;
    Property<bool> IsInstalled, IsSelected;

    std::function<void(CompetitionUCardItem&)> clickHandler;
    Ptr<CarCardData> cardData;
    int cogAddition = 0;

    void Initialize(const CarData& car, const List<std::string>& currentCards, const Ptr<CarCardData>& card);
    void ClickHandler();
    TYPE_OF(CompetitionUCardItem, Context)
};

class CompetitionUCardSelectionContext : public Context {
public:
    Property<std::string> Title;
    Collection<CompetitionUCardItem> Cards;    // the best first
    Property<bool> CanInstall;                 // else the chosen one can be taken out
    Property<bool> IsShowInfo, IsShowUpgrade;  // of the chosen one, when it can rise
    Property<std::string> UpgradePrice;
    Property<bool> HasCogMax;  // in duels; above it the rating turns red
    Property<std::string> CogMaxText;
    TYPE_OF(CompetitionUCardSelectionContext, Context)
};

// Chooses a card for one place, among those that the competition allows.
class CompetitionUCardSelectionController : public CompetitionDialog {
public:
    Ref<TechInfoPanel> techPanel;  // what the chosen card changes; not in tournaments, like the next one
    Ref<UCardComboPanel> comboPanel;

    using Selected = std::function<void(const Ptr<CarCardData>& card, int slotIndex)>;  // none: taken out
    void Initialize(const Ptr<Competition>& competition, int slotIndex, const List<std::string>& currentCards,
                    const Ptr<CarData>& car, Selected onCardSelected);
    void NextHandler();
    void OnClickUninstall();
    Task<> OnClickCardInfo();  // the card can rise there; then it is taken
    TYPE_OF(CompetitionUCardSelectionController, CompetitionDialog)

private:
    void ShowCards();
    void Select(CompetitionUCardItem& chosen);
    void UpdateParametersAndCombo();

    Ptr<CompetitionUCardSelectionContext> context;
    Ptr<Competition> competition;
    Ptr<CarData> carDataCopy;
    Ptr<CompetitionUCardItem> selectedCurrent;
    int slotIndex = 0;
    List<std::string> currentCards;
    Selected onCardSelected;
};

}  // namespace Game
