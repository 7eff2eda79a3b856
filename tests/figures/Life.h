#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "tests/figures/Forecast.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

namespace Figures {

// As well as each kind of race can be driven, but for naps of two seconds, in which hardly anything wakes him. Who
// dozes all the time touches nothing.
Driver Drowsy(const Game::RaceData& race, float share);
// A race between others: closes what waits before it, and its road afterwards.
Result DriveAlone(const Game::Ptr<Game::RaceData>& race, const Driver& driver);

struct Habits {
    const char* name;
    int sessions, races;  // a day, a session
    bool spendsGold;
    float dozes;  // share of a race in which he does next to nothing
    bool onlyStreetRaces;
    int awayFrom = 0, awayDays = 0;  // the first of the days on which he doesn't play
    bool savesChips = false;         // until they open all tiles of a day, for the car on the last one
    bool onlySteers = false;         // uses neither nitro nor drifts
};

// A player from his first car on, day by day: he races, takes what waits for him and improves his cars, by the rules
// that the game's screens ask. Races end as the Forecast says, or are driven.
class Life {
public:
    explicit Life(const Habits& habits);

    struct Day {
        int races = 0, won = 0;      // of the series
        int silver = 0;              // that came in
        int cards = 0, useless = 0;  // that came in, blueprints too; of a card or car that has all its levels
        std::string news;            // a car (c), a league (l), a kind of race (r)
        bool isAway = false;
    };
    Day Live(bool drives = false);  // the next day
    bool HasAllCars() const;
    std::vector<DrivenRace> driven;

    struct Place {
        int value, place;
    };
    std::map<std::string, std::vector<Place>> places;  // at each season's end, by the board's title

    static void Aside(const std::function<void()>& races);  // neither prizes nor streaks of these count
    // So many races of his series, by who touches nothing after GO. Tells how many he won.
    int WinsOfIdle(int races, int streak);

private:
    void Hear(const Game::ProfileResourcesChangedEvent& event);
    void AfterRace();
    void ComeIn();
    void OpenChips();
    void TendSeasons();
    bool CanSpend(const Game::ResourceItem& price) const;
    void Shop();

    bool Decide(const Game::Ptr<Game::RaceData>& race, int wins = 0);  // tells whether he won
    Game::RaceOrigin SeriesOf(int turn) const;
    void DriveSeries();
    bool DriveTournament();  // false when there is none for him

    const Habits& habits;
    NewPlayer player;
    Game::DateTime morning;
    int day = 0;
    Day today;
    bool drivesToday = false;
    int firstSeason = 0;
    int turn = 0;                   // of the series
    Game::List<std::string> kinds;  // of races, that he knows
    int openTournaments = 0, cars = 1, highestLeague = 0;
    Game::Listening listening{
        Game::EventManager::Instance(), Game::ProfileResourcesChangedEvent::ID, {this, &Life::Hear}};
};

}  // namespace Figures
