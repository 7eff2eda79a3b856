#pragma once

#include "game/competition/SeriesTournamentButtonItemContext.h"
#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"

namespace Game {

class SelectTournamentDialogController;

class TournamentContext : public EntryTermsContext {
public:
    Property<Ptr<SeriesTournamentButtonItemContext>> TournamentBtnContext;
    Property<bool> Debug, IsStarted, IsLocked, IsFirstTournament, IsShowNext, IsShowStartAlert, HasPrize;
    Property<bool> IsOver;  // nothing is left but to end it
    Property<std::string> Name, Type;
    Property<int> WinsCount;
    Property<float> Progress;
    Property<std::string> CurrentSilver, CurrentCards, NextSilver, NextCards;  // of the stage; "+150" of the next one
    Property<std::string> Price, Alert, LockedAlert, LoseCount;
    TYPE_OF(TournamentContext, EntryTermsContext)
};

// One tournament: start a run, drive its next race, or take the prize and end it.
class TournamentController : public DialogController {
public:
    void Initialize(SelectTournamentDialogController* list, const Ptr<SeriesTournamentButtonItemContext>& button);
    void UpdateContext();
    void OnClickStart();
    void OnClickStartByGold();
    void OnClickNext();
    void OnClickStop();
    void ClearLinks();
    bool CheckFreeCarsToTournament() const;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    TYPE_OF(TournamentController, DialogController)

private:
    std::string WhyLocked(bool isToday, bool hasCar) const;
    void GoOn(bool isStarted);
    void ShowPrizes();

    Ref<SelectTournamentDialogController> tournamentSelect;
    Ptr<TournamentContext> context;
    Ptr<TournamentConfig> config;
    Ptr<TournamentData> data;
    ResourceItem resource;  // price of another start on the same day
    int deltaDays = 0;
    bool isInit = false;
};

}  // namespace Game
