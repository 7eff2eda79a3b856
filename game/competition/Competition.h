#pragma once

#include <optional>

#include "game/data/CarData.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ProfileRaces.h"
#include "game/rules/EntryRules.h"

namespace Game {

// Tournament, championship or duel, as the dialogs see it in which a player chooses a car, gives it cards for one race
// and starts. The player's own car keeps its cards.
class Competition {
public:
    virtual ~Competition() = default;
    virtual const EntryRules& Rules() const = 0;
    virtual List<Ptr<CarData>> Cars() const;                        // the player's, of which he chooses one
    virtual List<std::string> LastCards(const CarData& car) const;  // that the car begins with; else no cards
    virtual bool Start(const Ptr<CarData>& car, const List<std::string>& cards) = 0;  // false: nothing has changed

    // The rating with these cards: "152", or "152 + 12" where it tells how much of it they are.
    std::string CogText(const CarData& car, const List<std::string>& cards) const;

    std::string dialogs;               // the first word of their names
    bool isAboutCards = false;         // ratings tell what the cards add, and cars show theirs
    bool keepsCarList = true;          // below the car's preparation, until the race starts
    std::optional<ResourceItem> rate;  // what is at stake

    static Ptr<Competition> Of(const Ptr<TournamentConfig>& config, const Ptr<TournamentData>& run);
    static Ptr<Competition> Of(const Ptr<ChampionshipConfig>& config);
    static Ptr<Competition> Of(const Ptr<PvpSlot>& rival);
};

}  // namespace Game
