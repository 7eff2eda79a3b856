#pragma once

#include "engine/ui/Sprite.h"
#include "game/competition/CompetitionDialog.h"
#include "game/competition/EntryTermsContext.h"
#include "game/competition/SeasonRewardsDialogController.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/rules/Championships.h"

namespace Game {

// A championship of the day: whether it can be driven, waits for a car, or owes the player a prize.
class ChampionshipItemContext : public EntryTermsContext {
public:
    Property<std::string> Title, RaceType, LastTime;
    Property<Color> TitleColor;  // by the rarity of its cars
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsComplete, IsCurrent, IsNext, HasLastTime, IsNew;
    std::function<void(ChampionshipItemContext&)> clicked;

    void Initialize(const Ptr<ChampionshipConfig>& config);
    void UpdateType();
    void OnClick() { clicked(*this); }
    const Ptr<ChampionshipConfig>& Config() const { return config; }
    TYPE_OF(ChampionshipItemContext, EntryTermsContext)

private:
    Ptr<ChampionshipConfig> config;
};

class ChampionshipContext : public Context {
public:
    Collection<ChampionshipItemContext> Items;
    Property<std::string> Points, SeasonText, Timer;  // until the next day
    Property<float> SeasonProgress, TimeProgress;
    TYPE_OF(ChampionshipContext, Context)
};

// The championships of the day, and the way to what earlier days have won.
class ChampionshipDialogController : public CompetitionDialog {
public:
    void OnClickLeadersBoard();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    // What the player is shown and paid when the day is over.
    static SeasonCompleteDialogData ResultOf(const std::string& championship, int place, float seconds);
    TYPE_OF(ChampionshipDialogController, CompetitionDialog)

private:
    void ShowItems();
    void UpdateTimer();
    void UpdateTournamentPoints();
    void UpdateSeasonButton();
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void OnClick(ChampionshipItemContext& tile);
    Task<> GetPlayerFinishResults(int slot);
    Task<> ToGarage(Ptr<ChampionshipConfig> championship);

    Ptr<ChampionshipContext> context;
    DateTime shownDay;  // the reset that began it
    Started<> leaving;
};

}  // namespace Game
