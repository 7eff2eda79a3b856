#include "game/rules/Purse.h"

#include "engine/core/Json.h"
#include "game/rules/Autoraces.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/DayRotation.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/RaceRetry.h"
#include "game/rules/StaticCrateRules.h"
#include "game/rules/TestDrives.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UpgradeRules.h"
#include "tests/game/rules/RulesFixture.h"

namespace {

// Whatever the shipped game sells, and a player with a car, a card, crates and a lost race.
class Purchases : public RulesTest {
protected:
    Purchases() {
        GlobalData::LoadConfigurations(true);
        User().Cars = {CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at("aurelle_wren"))};
        User().Cars[0]->IsActive = true;
        Profile().ActiveCarModel = "aurelle_wren";
        Profile().CarUpgradeCards = {card};
        slot->Id = "crate_gold_0";
        Profile().CrateSlots = {slot};
        Profile().CrateStaticSlots = {cups};
        auto today = DayRotation::GetCurrentTournaments(GlobalData::Configurations->Tournament);
        run->TournamentID = std::to_string(today[0]->id);
        Profile().SeriesTournaments = {run};
        Profile().SeriesGhostRaces.Wins = 3;
        Profile().SeriesGhostRaces.ResetWins = true;
        Profile().LeagueMarket.NewCarBlueprintId = "blueprint_alf_g";
        // As any hub and market leave them.
        Profile().Resources["league_rating_points"] = Profile().Resources["blueprint_alf_g"] = 0;
        Dialogs.ShowShortfall = [this](const std::string& id, int need) { told = {id, need}; };
        Dialogs.ShowCrate = [this](auto, auto) { ++shown; };
        Dialogs.ShowRewards = [this](auto, auto) { ++shown; };
    }

    static std::string Everything() {  // that a save holds
        return ToJson(
            UserSaveData{.UserProfileData = User().UserProfileData, .Cars = New<List<Ptr<CarData>>>(User().Cars)});
    }
    static Ptr<LeagueCratesConfig> Crate(const char* type) { return CratesUtils::GetLeagueCrate(type); }
    static bool Buy(const Ptr<MarketItem>& offer) { return LeagueMarket::TryBuy(*offer); }

    Ptr<CarCardData> card = New<CarCardData>(CarCardDataBase{.Id = "engine_DOVAVA_common", .Level = 1});
    Ptr<CrateSlotData> slot = New<CrateSlotData>();
    Ptr<CrateStaticSlotData> cups =
        New<CrateStaticSlotData>(CrateStaticSlotData{.crateType = "gold", .cups = 10, .cupsToOpen = 100});
    Ptr<TournamentData> run = New<TournamentData>();
    ResourceItem told;
    int shown = 0;
};

using Levels = RulesTest;

}  // namespace

TEST_F(Purchases, TakeExactlyTheirPriceOrChangeNothing) {
    CarData& car = *User().Cars[0];
    const auto& config = *ConfigurationsExtensions::GetStockConfiguration(car);
    auto market = [](const char* goods, const char* currency, int price) {
        return New<MarketItem>(
            MarketItem{.ResourceId = goods, .ResourceAmount = 3, .PriceId = currency, .PriceAmount = price});
    };
    auto cards = market("tyre_DOVAVA_common", "silver", 90), crate = market("crate_magic", "gold", 8);
    auto newCar = MarketOffers::OfferNewCar("blueprint_alf_g");
    auto wanted = First(GlobalData::Configurations->Cars,
                        [](auto& one) { return one.leagueLock == 1 && one.blueprintId != "blueprint_f_m"; });
    Profile().Resources[wanted->blueprintId] = 0;
    struct {
        const char* what;
        Purse::Price price;
        std::function<bool()> buy;
    } cases[] = {
        // First: the crates below may hold them.
        {"the blueprints of a car",
         {ClaimRules::GetPrice(*wanted)},
         [&] { return ClaimRules::BuyBlueprints(*wanted); }},
        {"a star",
         {{config.blueprintId, config.blueprintsPerStar[1]}, UpgradeRules::GetNextStar(car)->price},
         [&] { return UpgradeRules::AddStar(car).has_value(); }},
        {"a card's level",
         {{card->Id, 2}, UpgradeRules::GetPrice(*card)},
         [&] { return UpgradeRules::RaiseCard(*card).has_value(); }},
        {"levels of a slot",
         {{"silver", UpgradeRules::GetSlotPrice(car, 1, 5)}},
         [&] { return UpgradeRules::RaiseSlot(car, 1, 5); }},
        {"a tournament's start",
         {{"tournament_ticket", 2}},
         [&] { return Tournaments::StartPaid(*run, {"tournament_ticket", 2}); }},
        {"a crate that waits",
         {{"gold", CrateSlotsUtils::GetOpeningCost(*slot)}},
         [&] { return CrateSlotsUtils::OpenForGold(slot, CrateSlotsUtils::GetOpeningCost(*slot)); }},
        {"a crate with cups",
         {{"gold", StaticCrateRules::GetPrice(*cups)}},
         [&] { return StaticCrateRules::OpenForGold(*cups, StaticCrateRules::GetPrice(*cups)); }},
        {"a crate of the market",
         {{"gold", Crate("market1")->price}},
         [&] { return MarketOffers::BuyCrate(Crate("market1")); }},
        {"an offer of cards", {{"silver", 90}}, [&] { return Buy(cards); }},
        {"an offer of a crate", {{"gold", 8}}, [&] { return Buy(crate); }},
        {"a new car's blueprint", {{newCar->PriceId, newCar->PriceFinal()}}, [&] { return Buy(newCar); }},
        {"a lucky tile", {{"lucky_chip", 1}}, [&] { return LuckyChips::Open(5); }},
        {"another try", {{"gold", RaceRetry::GetPrice()}}, [&] { return RaceRetry::Buy(RaceOrigin::GhostRaces); }},
    };
    for (auto& [what, price, buy] : cases) {
        SCOPED_TRACE(what);
        auto hold = [&price = price](const ResourceItem* tooLittle) {
            for (auto& part : price) Profile().Resources[part.Id] = part.Amount - (&part == tooLittle);
        };
        for (auto& part : price) {
            hold(&part);
            std::string before = Everything();
            EXPECT_FALSE(buy());
            EXPECT_EQ(Everything(), before);
            EXPECT_EQ(told, part) << "what is missing is told";
            EXPECT_EQ(shown, 0);
        }
        hold(nullptr);
        std::string before = Everything();
        Heard();
        EXPECT_TRUE(buy());
        EXPECT_TRUE(Everything() != before);
        EXPECT_THAT(Heard(), testing::Contains(EventTypeConstants::SAVE_GAME));
        shown = 0;
    }
    EXPECT_EQ(car.Stars, 2);
    EXPECT_EQ(card->Level, 2);
    EXPECT_EQ(Profile().GetResource("xp"), config.xpPerStar[0] + DataModelUtils::GetConfig(*card)->xpPerLevel[0]);
    EXPECT_EQ(car.SlotLevels[1], 5);
    EXPECT_TRUE(run->IsStarted);
    EXPECT_TRUE(Profile().CrateSlots.empty());
    EXPECT_EQ(cups->cups, 0);
    EXPECT_FALSE(Profile().SeriesGhostRaces.ResetWins) << "the streak is kept in the step that pays";

    for (const char* id : {"gold", "silver", "lucky_chip"}) Profile().Resources[id] = 1000;
    std::string before = Everything();
    EXPECT_FALSE(CrateSlotsUtils::OpenForGold(slot, 100)) << "it was opened";
    EXPECT_FALSE(Buy(cards));
    EXPECT_FALSE(Buy(MarketOffers::OfferNewCar("blueprint_alf_g"))) << "one a day, from whichever dialog";
    EXPECT_FALSE(LuckyChips::Open(5));
    EXPECT_TRUE(RaceRetry::Buy(RaceOrigin::GhostRaces)) << "two fingers, one price";
    EXPECT_EQ(Everything(), before);
}

// Their screens tell where the next ticket comes from.
TEST_F(Purchases, ATicketIsTakenWithTheRaceThatItPays) {
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    struct {
        ResourceItem price;
        std::function<bool()> start;
    } cases[] = {
        {Autoraces::GetPrice(), [] { return Autoraces::Run(RaceOrigin::CrowdRaces).has_value(); }},
        {TestDrives::GetPrice(),
         [] {
             if (!TestDrives::MakeRace()) return false;
             TestDrives::TakeTicket();
             return true;
         }},
    };
    for (auto& [price, start] : cases) {
        SCOPED_TRACE(price.Id);
        Profile().Resources[price.Id] = 0;
        std::string before = Everything();
        EXPECT_FALSE(start());
        EXPECT_EQ(Everything(), before);
        Profile().Resources[price.Id] = price.Amount;
        EXPECT_TRUE(start());
        EXPECT_EQ(Profile().GetResource(price.Id), 0);
    }
}

TEST_F(Purchases, WithoutGoodsCostNothing) {
    for (const char* id : {"gold", "silver", "lucky_chip"}) Profile().Resources[id] = 1000;
    run->Progress = 2;
    slot->Id = "crate_of_an_older_game";
    cups->crateType = "oranges";
    cups->cups = 100;
    TournamentConfig tournament{.prizeSilver = {100, 200}, .prizeCardsAmount = {2, 4}};
    std::erase_if(GlobalData::Configurations->LeagueCrates, [](auto& crate) {
        return crate->type == "tournament" || crate->type == "daily" || crate->type == "market2";
    });
    for (auto& chips : GlobalData::Configurations->LuckyCars) chips->prizes[0] = "crate_of_oranges";
    std::string before = Everything();
    EXPECT_FALSE(CrateSlotsUtils::OpenForGold(slot, 100));
    EXPECT_FALSE(CrateSlotsUtils::Open(slot));
    EXPECT_FALSE(StaticCrateRules::OpenForGold(*cups, StaticCrateRules::GetPrice(*cups)));
    EXPECT_FALSE(StaticCrateRules::Open(*cups));
    EXPECT_FALSE(MarketOffers::OpenFreeCrate());
    EXPECT_FALSE(Tournaments::Stop(tournament, *run)) << "the run keeps what it has earned";
    EXPECT_FALSE(LuckyChips::Open(1));
    EXPECT_EQ(Everything(), before);
    EXPECT_EQ(shown, 0);
}

TEST_F(Purchases, ACarCostsItsBlueprintsOnce) {
    const CarConfig& config = *GlobalData::Configurations->Cars_dic.at("tamarin_pip");
    int price = config.blueprintsPerStar[0];
    Profile().Resources[config.blueprintId] = price - 1;
    std::string before = Everything();
    EXPECT_FALSE(ClaimRules::Claim("tamarin_pip"));
    EXPECT_EQ(Everything(), before);
    Profile().Resources[config.blueprintId] = 2 * price + 1;
    User().UpdateGarageCogRank = false;
    Profile().ReservedPrizes["carXP"] = 2;
    Profile().SeriesCrowdRaces.Wins = 3;
    EXPECT_TRUE(ClaimRules::Claim("tamarin_pip"));
    EXPECT_EQ(User().Cars[0]->FinishCount, 2) << "the car that drove learns";
    EXPECT_TRUE(User().UpdateGarageCogRank) << "the boards count it";
    EXPECT_FALSE(ClaimRules::Claim("tamarin_pip")) << "it is his";
    EXPECT_EQ(Held(config.blueprintId), price + 1);
    EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 3);

    auto& screens = SceneObject::Make("Cars").Add<CarContextManager>();
    for (int missing : {1, 0}) {
        Profile().Resources["blueprint_alf_g"] = screens.GetCarGlobal("aurelle_sable")->BlueprintsNeed - missing;
        screens.UpdatePropertiesAllCars();
        EXPECT_EQ(screens.GetCarGlobal("aurelle_sable")->CanClaim, !missing) << "as the hub offers it";
    }

    User().Cars.clear();
    Profile().Resources.clear();
    EXPECT_TRUE(ClaimRules::Claim("aurelle_wren")) << "the first car is free";
    EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 0) << "and with it all begins";
}

TEST_F(Purchases, APriceMayNameAResourceTwice) {
    int delivered = 0;
    auto buy = [&] { return Purse::Pay({{"gold", 5}, {"silver", 1}, {"gold", 4}}, [&] { ++delivered; }); };
    Profile().Resources = {{"gold", 8}, {"silver", 1}};
    EXPECT_FALSE(buy());
    EXPECT_EQ(told, ResourceItem("gold", 9));
    Profile().Resources["gold"] = 10;
    EXPECT_TRUE(buy());
    EXPECT_EQ(Held("gold"), 1);
    EXPECT_EQ(delivered, 1);
}

TEST_F(Levels, RewardsOfAllLevelsPassedArePaidAndShown) {
    int shown = 0;
    Dialogs.ShowLevelUp = [&](List<ResourceItem> prizes, int from, int to, int) -> Task<> {
        EXPECT_THAT(prizes, testing::ElementsAre(ResourceItem("silver", 4), ResourceItem("silver", 2),
                                                 ResourceItem("gold", 3)));
        EXPECT_EQ(from * 10 + to, 24);
        ++shown;
        co_return;
    };
    Profile().Resources["xp"] = 150;
    Purse::AddExperience(150).Show();
    Purse::AddExperience(5).Show();
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(Held("silver"), 6);
    EXPECT_EQ(Held("gold"), 3);
}
