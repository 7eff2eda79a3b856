#include "tests/figures/Life.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/rules/AchievementRules.h"
#include "game/rules/CarTasks.h"
#include "game/rules/CardUtils.h"
#include "game/rules/Challenges.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ContractRules.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/DailyWins.h"
#include "game/rules/EntryRules.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/Purse.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/RaceRetry.h"
#include "game/rules/RankRules.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/SponsoredReward.h"
#include "game/rules/StaticCrateRules.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

Driver Drowsy(const RaceData& race, float share) {
    if (share >= 1) return Idle;
    return [driver = BestDriver(race), share, isAsleep = false, until = 0.f](RaceController& race) mutable {
        if (race.TrackTime() >= until) isAsleep = Random::Range(0.f, 1.f) < share, until = race.TrackTime() + 2;
        if (isAsleep && Random::Range(0.f, 1.f) > 0.05f) return Steer(0);
        driver(race);
    };
}

namespace {

int Has(const std::string& resource) { return UserProfileExtensions::GetResource(User(), resource); }

List<std::string> OwnCars() {
    List<std::string> ids;
    for (auto& car : User().Cars) ids.push_back(car->Id);
    return ids;
}

void RaiseCardFor(const CrateQuestData& quest) {
    auto config = CrateQuests::GetConfig(quest);
    if (config->action != "upgrade" || CrateQuests::IsDone(quest)) return;
    if (auto card = CardUtils::GetCard(CrateQuests::GetCardFor(*config))) UpgradeRules::RaiseCard(*card);
}

void TakePrizes() {
    for (auto& car : User().Cars)
        for (auto& rank : GlobalData::Configurations->CarRacingRewards) RankRules::Claim(*car, *rank);
    for (auto& tier : GlobalData::Configurations->Achievements)
        if (auto item = AchievementRules::GetItem(tier->id)) AchievementRules::Claim(*tier, *item);
    CrateQuests::ValidateQuests(User());
    for (auto& quest : List<Ptr<CrateQuestData>>(Profile().CrateQuest.Quests))
        RaiseCardFor(*quest), CrateQuests::ReceivePrize(quest);
    CrateQuests::ClaimPresent();
    CrateQuests::ClaimMainCrate();
    DailyWins::CheckToRefresh();
    DailyWins::Claim();
    SponsoredMissions::Refresh(Profile());
    for (auto& mission : List<Ptr<MissionSponsoredData>>(Profile().MissionsSponsored))
        SponsoredMissions::Claim(User(), *mission);
    for (const char* type : StaticCrateRules::Types) {
        auto crate = StaticCrateRules::GetSlot(type);
        crate->cupsToOpen = StaticCrateRules::GetCupsToOpen(*crate);
        while (StaticCrateRules::Open(*crate)) continue;
    }
}

// All cars that have nothing else to do.
void TendTasks() {
    auto tend = [](auto& tasks, auto&& choose) {
        for (auto& task : tasks) {
            CarTasks::Claim(*task);
            if (CarTasks::GetState(*task) != CarTasks::State::Idle || task->IsConsumed) continue;
            List<std::string> busy = CarTasks::GetCarsElsewhere(*task), cars = OwnCars();
            std::erase_if(cars, [&](auto& car) { return Extensions::Contains(busy, car); });
            choose(*task, cars);
            CarTasks::Start(*task, cars);
        }
    };
    tend(Profile().TimeTasks, [](auto&, auto&) {});
    tend(Profile().TimeSlotsTasks,
         [](auto& task, auto& cars) { cars.resize(std::min(cars.size(), task.Cars.size())); });
}

struct Entrant {
    Ptr<CarData> car;  // none when none may enter
    List<std::string> cards;
    int cog = 0;
};
Entrant BestFor(const EntryRules& rules) {
    Entrant best;
    for (auto& car : Entry::CarsFor(rules)) {
        Entrant one{car, Entry::BestCards(rules, *car)};
        one.cog = Entry::CogWith(*car, one.cards);
        if (one.cog > best.cog && Entry::AllowsCog(rules, one.cog)) best = one;
    }
    return best;
}

}  // namespace

Result DriveAlone(const Ptr<RaceData>& race, const Driver& driver) {
    race->StartMinigame = false;
    // A new car's screen waits behind dialogs, and would come in the place of the race.
    for (int i = 0; i < 3; ++i) CloseDialogs(), GameRun::Wait(0.5f);
    Result result = Drive(race, driver);
    EmptyStage();
    return result;
}

Life::Life(const Habits& habits) : habits(habits) {
    player.spendsGold = habits.spendsGold;
    EmptyStage();
    morning = Seasons::GetSeasonEndTime(true);  // he comes with a season
    GameDateTime::Initialize(morning);
    Profile().Created = morning;  // his lucky cars are counted from there
    GameRun::Wait(1);
    firstSeason = Seasons::GetSeasonNumber(GameDateTime::UtcNow());
    RaceBooking::Book(*RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User())),
                      {.isWon = true, .isFinished = true, .seconds = 45});
}

Life::Day Life::Live(bool drives) {
    constexpr double FirstHour = 8, Pause = 5.5;  // hours, from one session to the next
    today = {};
    drivesToday = drives;
    ++day;
    today.isAway = day >= habits.awayFrom && day < habits.awayFrom + habits.awayDays;
    for (int session = 0; session < habits.sessions && !today.isAway; ++session) {
        GameDateTime::Initialize(morning + TimeSpan::FromHours(FirstHour + Pause * session));
        GameRun::Wait(1);  // what a new day or season changes
        AfterRace();
        ComeIn();
        int races = habits.races;
        for (int i = 0; i < 4 && !habits.onlyStreetRaces && DriveTournament(); ++i, --races) AfterRace();
        for (; races > 0; --races) DriveSeries(), AfterRace();
        TendSeasons();
    }
    morning = morning + TimeSpan::FromDays(1);
    return today;
}

bool Life::HasAllCars() const { return User().Cars.Count() == GlobalData::Configurations->Cars.Count(); }

void Life::Hear(const ProfileResourcesChangedEvent& event) {
    int gain = event.Current - event.Previous;
    if (gain <= 0) return;
    if (event.ResourceId == ResourceIdConstants::SILVER) today.silver += gain;
    auto config = ConfigurationsExtensions::GetConfiguration(ResourceItem(event.ResourceId, 0));
    if (!config) return;
    if (config->type != ResourceTypeConstants::UPGRADE_CARD && config->type != ResourceTypeConstants::BLUEPRINT) return;
    today.cards += gain;
    if (LeagueMarket::IsEnough(event.ResourceId, event.Previous)) today.useless += gain;
}

// -------------------------------------------------------------------------------------------------- between the races

void Life::AfterRace() {
    auto payout = player.TendGarage();
    for (auto& crate : payout.cratesWithoutPlace)
        if (!ReservedPrizes::PlaceWaiting(crate)) ReservedPrizes::ForgetCrate(crate);
    if (int index = LeagueUtils::GetCurrentLeague()->index; index > highestLeague) {
        highestLeague = index;
        today.news += 'l';
    }
    if (int count = User().Cars.Count(); count > std::exchange(cars, count)) today.news += 'c';
    OpenChips();
    if (!habits.onlyStreetRaces) TakePrizes();
}

void Life::ComeIn() {
    const ContractsConfig& contract = *GlobalData::Configurations->Contracts.back();  // the longest
    ContractRules::Take(contract);
    ContractRules::Start(contract, OwnCars());
    if (habits.onlyStreetRaces) return;
    if (SponsoredReward::IsWaiting()) SponsoredReward::Pay();
    MarketOffers::OpenFreeCrate();
    TendTasks();
    for (auto& challenge : Challenges::GetToday())
        if (Challenges::IsUnlocked(*challenge) && !Challenges::IsComplete(*challenge) && Random::Range(0, 10) < 6)
            Challenges::Win(challenge->id);
    Challenges::ClaimCrate();
    int level = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    auto open = std::ranges::count_if(GlobalData::Configurations->Tournament,
                                      [=](auto& tournament) { return tournament->userLevel <= level; });
    if (open > std::exchange(openTournaments, static_cast<int>(open))) today.news += 'r';
    TendSeasons();
    Shop();
    CloseDialogs();
}

// As they come, or all of a day at once. Who saves them buys what is missing to a new car, if it isn't much.
void Life::OpenChips() {
    if (LuckyChips::IsOver()) return;
    const int tiles = LuckyChips::GetTiles(), all = tiles * (tiles + 1) / 2;
    if (habits.savesChips) {
        auto car = ConfigurationsExtensions::GetCarOfBlueprint(LuckyChips::GetCurrentLuckyChipsEventIndex()->car);
        ResourceItem chips(ResourceIdConstants::LUCKY_CHIP, all - LuckyChips::GetHeld());
        if (!UserProfileExtensions::GetCar(User(), car->id) && chips.Amount > 0 && chips.Amount <= all / 2) {
            auto price = ConfigurationsUtils::ParseResource(ConfigurationsExtensions::GetConfiguration(chips)->price);
            price.Amount *= chips.Amount;
            if (CanSpend(price)) Purse::Pay({price}, [&] { UserProfileExtensions::AddResources(User(), {chips}); });
        }
        if (LuckyChips::GetHeld() < all) return;
    }
    for (int tile = 0; tile < tiles; ++tile)
        if (LuckyChips::GetHeld() >= LuckyChips::GetPrice()) LuckyChips::Open(tile);
}

// Prizes of seasons that are over.
void Life::TendSeasons() {
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    GameRun::Wait(0.3f);
    for (auto& board : SeasonBoards::All())
        for (int season : SeasonBoards::Finished(board)) {
            auto handler = NetworkManager::Instance()->Queue(New<RequestTopPlayers>(board.id(season), 0, false, 1));
            GameRun::Until([&] { return handler->IsCompleted(); });
            auto own = handler->GetResult<ResponseTopPlayers>()->player;
            if (season >= firstSeason) places[board.title].push_back({own->value, own->place});
            SeasonAccounts::Pay(board, season);
            auto& prizes = SeasonBoards::PrizesFor(board, own->place);
            UserProfileExtensions::AddResources(User(), ConfigurationsUtils::ParseResources(prizes));
        }
}

// He keeps a little for slots and the next retry, and buys dear cards only when the others are raised.
bool Life::CanSpend(const ResourceItem& price) const {
    constexpr int Dear = 50000;  // silver
    if (price.Id == ResourceIdConstants::GOLD) return habits.spendsGold && Has(price.Id) >= price.Amount + 100;
    return Has(price.Id) >= price.Amount + (price.Amount < Dear ? 3000 : 2 * Dear);
}

void Life::Shop() {
    MarketData& market = Profile().LeagueMarket;
    auto buy = [&](MarketItem& item) {
        if (item.PriceFinal() == 0 || CanSpend({item.PriceId, item.PriceFinal()})) LeagueMarket::TryBuy(item);
    };
    constexpr int Plenty = 800;  // gold, with which he buys crates, too
    for (auto& item : List<Ptr<MarketItem>>(market.Items)) {
        auto type = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->ResourceId, 0))->type;
        if (item->PriceFinal() == 0 || type == ResourceTypeConstants::BLUEPRINT ||
            type == ResourceTypeConstants::UPGRADE_CARD ||
            (type == ResourceTypeConstants::CRATE && Has(ResourceIdConstants::GOLD) > Plenty))
            buy(*item);
    }
    if (!market.NewCarBlueprintId.empty() && !market.NewCarBlueprintSold)
        buy(*MarketOffers::OfferNewCar(market.NewCarBlueprintId));
    for (auto& config : GlobalData::Configurations->Cars)
        if (!UserProfileExtensions::GetCar(User(), config->id) && CanSpend(ClaimRules::GetPrice(*config)))
            ClaimRules::BuyBlueprints(*config);
    if (Has(ResourceIdConstants::SILVER) < 5000 && Has(ResourceIdConstants::GOLD) > Plenty)
        buy(*MarketOffers::OfferSilver(MarketOffers::SilverPacks - 1));
}

// ---------------------------------------------------------------------------------------------------------- the races

bool Life::Decide(const Ptr<RaceData>& race, int wins) {
    race->StartMinigame = false;
    Forecast forecast(*race, wins, habits.dozes);
    if (!Extensions::Contains(kinds, EnumToText(race->Origin))) {
        kinds.push_back(EnumToText(race->Origin));
        today.news += 'r';
    }
    if (drivesToday) {
        const Driver driver = habits.onlySteers ? GoodDriver(true) : Drowsy(*race, habits.dozes);
        driven.push_back({forecast, wins, DriveAlone(race, driver).isWon});
        return driven.back().isWon;
    }
    for (auto& prize : race->BonusPrizes)  // on the road; he misses some
        if (prize->id == RaceBonusPrize::CHIP && Random::Range(0.f, 1.f) < 0.75f - habits.dozes)
            ++Profile().ReservedPrizes[ResourceIdConstants::LUCKY_CHIP];
    bool isWon = Random::Range(0.f, 1.f) < forecast.chance;
    RaceBooking::Book(*race, {.isWon = isWon,
                              .isFinished = true,
                              .seconds = 45,
                              .driftMetres = 150,
                              .nitroMetres = 500,
                              .nitroSeconds = 9,
                              .hits = Random::Range(0, 4)});
    return isWon;
}

// The kinds take turns, with a street race between them and in place of those that are still closed.
RaceOrigin Life::SeriesOf(int turn) const {
    constexpr RaceOrigin Others[] = {RaceOrigin::TimeTrials, RaceOrigin::GhostRaces, RaceOrigin::DragRacers,
                                     RaceOrigin::DragNRace, RaceOrigin::DriftTrains};
    RaceOrigin other = Others[turn / 2 % std::size(Others)];
    int level = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    bool isOpen = UserProfileExtensions::IsRaceUnlocked(User(), other) &&
                  UserProfileExtensions::GetRaceUnlockLevel(other) <= level;
    return turn % 2 && isOpen && !habits.onlyStreetRaces ? other : RaceOrigin::CrowdRaces;
}

void Life::DriveSeries() {
    RaceOrigin series = SeriesOf(turn++);
    SeriesProgressData& progress = *SeriesUtils::GetProgress(series);
    SeriesUtils::Validate(progress);
    int wins = progress.Wins;
    auto race = SeriesRace(series, wins);
    SeriesUtils::Begin(series);
    bool isWon = Decide(race, wins);
    ++today.races, today.won += isWon;
    if (!isWon && wins >= 4 && CanSpend({ResourceIdConstants::GOLD, RaceRetry::GetPrice()})) RaceRetry::Buy(series);
}

bool Life::DriveTournament() {
    Tournaments::CountWaiting();
    for (auto& data : List<Ptr<TournamentData>>(Profile().SeriesTournaments)) {
        auto config = Tournaments::ConfigOf(data->TournamentID);
        if (!config || !Tournaments::IsUnlocked(*config, *data)) continue;
        if (data->IsStarted &&
            (!Tournaments::CanGoOn(*config, *data) || data->Progress >= Tournaments::Stages(*config))) {
            Tournaments::Stop(*config, *data);
            continue;
        }
        Entrant entrant = BestFor(Entry::Of(*config));
        if (!entrant.car) continue;
        if (!data->IsStarted && !(Tournaments::IsStartFree(*data) && Tournaments::Start(*data))) continue;
        Profile().CurrentTournamentID = data->TournamentID;
        Decide(Tournaments::MakeRace(config, data, entrant.car, entrant.cards), data->Progress);
        return true;
    }
    return false;
}

void Life::Aside(const std::function<void()>& races) {
    auto prizes = Profile().ReservedPrizes;
    std::map<RaceOrigin, SeriesProgressData> series;
    for (auto& kind : RaceKinds::All())
        if (kind.series) series[kind.origin] = Profile().*kind.series;
    races();
    for (auto& [origin, progress] : series) *SeriesUtils::GetProgress(origin) = progress;
    Profile().ReservedPrizes = prizes;
}

int Life::WinsOfIdle(int races, int streak) {
    int won = 0;
    Aside([&] {
        for (int i = 0; i < races; ++i) {
            SeriesProgressData& progress = *SeriesUtils::GetProgress(SeriesOf(i));
            progress = {};
            while (progress.Wins < streak) SeriesUtils::CountWin(progress);
            won += DriveAlone(SeriesRace(SeriesOf(i), streak), Idle).isWon;
        }
    });
    return won;
}

}  // namespace Figures
