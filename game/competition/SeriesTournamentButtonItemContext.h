#pragma once

#include <functional>

#include "game/competition/EntryTermsContext.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ProfileRaces.h"

namespace Game {

// A tournament in the list: who may enter, what the whole run pays and how far the player is.
class SeriesTournamentButtonItemContext : public EntryTermsContext {
public:
    Property<bool> IsUnlocked, IsStarted, NoCurrent;
    Property<bool> HasPrize;             // and can't go on: an earlier day's run, a lost one, a whole one
    Property<std::string> UnlockPoints;  // what it waits for
    Property<float> Progress;
    Property<std::string> Wins, WinsCaption;  // "2/10"
    Property<std::string> Title, PrizeSilver, PrizeCards, NoCurrentAlert;
    Property<float> Width;  // of its tile

    std::function<void(SeriesTournamentButtonItemContext&)> OnSelect;

    void Initialize(const Ptr<TournamentConfig>& config, int deltaDays);
    void UpdateContext();
    void UpdateContextTimer();  // of another day's, and of the booster that doubles the cards
    void OnClick();
    const Ptr<TournamentConfig>& GetConfig() const { return config; }
    int DeltaDays() const { return deltaDays; }
    TYPE_OF(SeriesTournamentButtonItemContext, EntryTermsContext)

private:
    Ptr<TournamentConfig> config;
    Ptr<TournamentData> data;
    int deltaDays = 0;
};

}  // namespace Game
