#include <algorithm>
#include <cstdio>
#include <map>
#include <string>

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/Championships.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ContractRules.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceMemberParameters.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// A street race of three minutes, seven of ten won.
ReservedPrizes::Payout Race(NewPlayer& player, bool isFirst) {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    SeriesUtils::GenerateSeriesRivals(car, RaceOrigin::CrowdRaces);
    auto description = RaceGenerators::GenerateRaceCrowdRaces(car, SeriesUtils::HandOutRivals());
    bool isWon = isFirst || Random::Range(0.f, 1.f) < 0.7f;
    RaceBooking::Book(*description, {.isWon = isWon, .isFinished = true, .seconds = 45, .driftMetres = 150});
    return player.TendGarage();
}

// Against one of the three rivals on offer whose stake he has, within the same three minutes; seven of ten won.
void Duel() {
    PvpUtils::MakeOffer();
    List<Ptr<PvpSlot>> offer = Profile().PvpSlots;
    std::erase_if(offer, [](auto& rival) { return Profile().GetResource(rival->rate.Id) < rival->rate.Amount; });
    if (offer.empty()) return;
    Ptr<PvpSlot> rival = Extensions::GetRandom(offer);
    PvpUtils::Start(rival);
    auto description = RaceGenerators::GeneratePvpRace(*rival, UserProfileExtensions::GetActiveCar(User()));
    RaceBooking::Book(*description, {.isWon = Random::Range(0.f, 1.f) < 0.7f, .isFinished = true, .seconds = 45});
}

// All cars on the contract that pays the most to who looks in once a day. Tells the silver that one brought.
int TendContracts() {
    auto& contracts = GlobalData::Configurations->Contracts;
    const ContractsConfig& best = **std::ranges::max_element(contracts, {}, [](auto& contract) {
        return ContractRules::GetLoot(*contract).Amount * contract->durationTime;
    });
    ResourceItem income = ContractRules::Take(best);
    List<std::string> cars;
    for (auto& car : User().Cars) cars.push_back(car->Id);
    if (auto running = ContractRules::GetRunning(best))
        ContractRules::ChangeCars(best, *running, cars);
    else
        ContractRules::Start(best, cars);
    return income.Id == ResourceIdConstants::SILVER ? income.Amount : 0;
}

int Silver() { return UserProfileExtensions::GetResource(User(), ResourceIdConstants::SILVER); }

// All silver that comes in, whatever is bought with it.
class Income {
public:
    int silver = 0;

private:
    void Hear(const ProfileResourcesChangedEvent& event) {
        if (event.ResourceId == ResourceIdConstants::SILVER) silver += std::max(0, event.Current - event.Previous);
    }
    Listening listening{EventManager::Instance(), ProfileResourcesChangedEvent::ID, {this, &Income::Hear}};
};

int PlaceOn(const std::string& board) {
    auto handler = NetworkManager::Instance()->Queue(New<RequestTopPlayers>(board, 0, false, 1));
    GameRun::Until([&] { return handler->IsCompleted(); });
    return handler->GetResult<ResponseTopPlayers>()->player->place;
}

constexpr int RacesInDay = 25;
void Sleep() {
    GameDateTime::Initialize(GameDateTime::GetNextDayResetTime() + TimeSpan::FromHours(1));
    GameRun::Wait(1);  // the day's own changes
}

struct Stand {
    float rating = 0, silver = 0, cars = 0, league = 0;
    float speed = 0, rivalSpeed = 0, power = 0, rivalPower = 0;
};

}  // namespace

// Street races of three minutes each, seven of ten won, a duel after each, and contracts; no quests, no market.
void PrintEconomy(int players) {
    constexpr int Races = 200, Shown[] = {1, 5, 10, 15, 20, 25, 30, 40, 60, 100, 150, 200};
    if (!players) players = 12;
    std::vector<Stand> stands(Races + 1);
    constexpr int Early = 40, ThirdCar = 20;                   // races
    int lost = 0, placed = 0, lostEarly = 0, placedEarly = 0;  // crates that never found a place, and those that did
    int withThirdCar = 0;
    struct Day {
        int driving = 0, contracts = 0;  // silver
    };
    std::vector<Day> days(Races / RacesInDay + 1);  // the last one has just begun
    for (int i = 0; i < players; ++i) {
        NewPlayer player;
        Random::Seed(static_cast<unsigned>(Seed + i));
        int without = 0;
        Income income;
        for (int race = 1; race <= Races; ++race) {
            if (race % RacesInDay == 0) Sleep();
            Day& day = days[static_cast<size_t>(race / RacesInDay)];
            income.silver = -Silver();
            if (race > 1) Duel();  // what it wins is paid with the next race
            income.silver += Silver();
            ReservedPrizes::Payout payout = Race(player, race == 1);
            day.driving += income.silver;
            day.contracts += TendContracts();
            placed += payout.crates.Count();
            without = payout.cratesWithoutPlace.Count();  // all that still wait
            Stand& stand = stands[static_cast<size_t>(race)];
            if (race == Races) lost += without;
            if (race <= Early) placedEarly += payout.crates.Count();
            if (race == Early) lostEarly += without;
            if (race == ThirdCar) withThirdCar += User().Cars.Count() >= 3;
            stand.rating += static_cast<float>(CarDataExtensions::GetCog(UserProfileExtensions::GetActiveCar(User())));
            stand.silver += static_cast<float>(Silver());
            stand.cars += static_cast<float>(User().Cars.Count());
            RaceMemberParameters own(*UserProfileExtensions::GetActiveCar(User())), rival = own;
            rival.ModifyByLeague(*LeagueUtils::GetCurrentLeague(), LeagueUtils::GetProgress(LeagueUtils::Rating()));
            stand.speed += own.SpeedMax, stand.rivalSpeed += rival.SpeedMax;
            stand.power += own.Power, stand.rivalPower += rival.Power;
            stand.league += static_cast<float>(UserProfileExtensions::GetResource(User(), "league_rating_points"));
        }
    }
    auto n = static_cast<float>(players);
    for (int race : Shown) {
        const Stand& stand = stands[static_cast<size_t>(race)];
        std::printf(
            "  after %3d races: rating %3.0f, %5.0f silver idle, %.1f cars, %4.0f league points; %.1f m/s and %3.0f hp "
            "against %.1f and %3.0f\n",
            race, stand.rating / n, stand.silver / n, stand.cars / n, stand.league / n, stand.speed / n,
            stand.power / n, stand.rivalSpeed / n, stand.rivalPower / n);
    }
    for (size_t day = 0; day + 1 < days.size(); ++day)
        std::printf("  day %zu: %5d silver by driving, %5d by contracts\n", day + 1, days[day].driving / players,
                    days[day].contracts / players);
    std::printf(
        "  %d of %d crates found a place, %d of %d in the first %d races; %d of %d players had three cars after %d\n",
        placed, placed + lost, placedEarly, placedEarly + lostEarly, Early, withThirdCar, players, ThirdCar);
}

// Well driven races half way through each league, by players who came there with street races.
void PrintLeagues(int players) {
    constexpr RaceOrigin Driven[] = {RaceOrigin::CrowdRaces, RaceOrigin::GhostRaces, RaceOrigin::DragNRace,
                                     RaceOrigin::TimeTrials};
    constexpr int Most = 500, Last = 7, Streaks[] = {0, 3};  // races, league
    struct Tally {
        int races = 0, won = 0;
        float margins = 0;
    };
    if (!players) players = 4;
    std::map<std::string, Tally> tallies;
    for (int i = 0; i < players; ++i) {
        NewPlayer player;
        Random::Seed(static_cast<unsigned>(Seed + i));
        for (int race = 1, driven = 0; race <= Most && driven < Last; ++race) {
            if (race % RacesInDay == 0) Sleep();
            Race(player, race == 1);
            int league = LeagueUtils::GetCurrentLeague()->index;
            if (league <= driven || LeagueUtils::GetProgress(LeagueUtils::Rating()) < 0.5f) continue;
            driven = league;
            for (RaceOrigin series : Driven)
                for (int streak : Streaks) {
                    if (!UserProfileExtensions::IsRaceUnlocked(User(), series)) continue;
                    Result run = Drive(SeriesRace(series, streak), GoodDriver());
                    Tally& tally = tallies[Format("league {0}, {1}", league,
                                                  series == RaceOrigin::TimeTrials ? "time trials" : "rivals")];
                    ++tally.races, tally.won += run.isWon, tally.margins += run.margin;
                }
        }
    }
    for (auto& [name, tally] : tallies)
        std::printf("  %-22s %3d of %3d won, %+.1f s\n", name.c_str(), tally.won, tally.races,
                    tally.margins / static_cast<float>(tally.races));
}

// Three seasons, one after the other: so many street races each day, and one championship among the first hundred.
void PrintSeason(int players) {
    constexpr int Seasons = 3, Days = 13;
    if (!players) players = 3;
    auto upload = [] {
        SeasonBoards::ToUpload(User());
        NetworkUtils::UpdateTopPlayerSeasonRanks();
        GameRun::Wait(0.5f);
    };
    for (int races : {0, 10, 20, 40})
        for (int i = 0; i < players; ++i) {
            NewPlayer player;
            Random::Seed(static_cast<unsigned>(Seed + i));
            std::map<EnumLeadersTab, std::string> lines;
            for (int season = 0; season < Seasons; ++season) {
                GameDateTime::Initialize(Seasons::GetSeasonEndTime(true) + TimeSpan::FromHours(12));
                GameRun::Wait(1);  // the season's own changes
                upload();          // the boards open
                for (auto& board : SeasonBoards::All()) lines[board.tab] += Format("   {0} to ", board.value(User()));
                for (int day = 0; day < Days; ++day) {
                    DateTime morning = GameDateTime::UtcNow();
                    for (int race = 0; race < races; ++race) Race(player, false);
                    auto& prizes = Championships::PrizesFor(*Championships::Today().front(), 100);
                    if (races > 0)
                        UserProfileExtensions::AddResources(User(), ConfigurationsUtils::ParseResources(prizes));
                    GameDateTime::Initialize(morning + TimeSpan::FromDays(1));
                }
                upload();
                int number = Seasons::GetSeasonNumber(GameDateTime::UtcNow());
                for (auto& board : SeasonBoards::All())
                    lines[board.tab] += Format("{0}: place {1}", board.value(User()), PlaceOn(board.id(number)));
            }
            std::printf("  %d minutes a day\n", 3 * races);
            for (auto& [tab, line] : lines) std::printf("    %-22s%s\n", SeasonBoards::Of(tab).title, line.c_str());
        }
}

}  // namespace Figures
