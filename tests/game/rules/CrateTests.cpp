#include <cmath>
#include <numeric>

#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/StaticCrateRules.h"
#include "tests/game/rules/RulesFixture.h"

namespace {

// The crates as they are shipped, for a new player.
class Crates : public RulesTest {
protected:
    Crates() {
        GlobalData::LoadConfigurations(true);
        Profile().Resources["league_rating_points"] = 0;
    }

    static std::string Rarity(const std::string& id) {
        return ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1))->rarity;
    }
    static bool IsCard(const ResourceItem& item) { return item.Id != "silver"; }
    static int Cards(const List<ResourceItem>& prizes, const std::string& rarity = "") {
        return std::accumulate(prizes.begin(), prizes.end(), 0, [&](int sum, const ResourceItem& item) {
            return sum + (IsCard(item) && (rarity.empty() || Rarity(item.Id) == rarity) ? item.Amount : 0);
        });
    }
    static Ptr<LeagueCratesConfig> Crate(const char* id) {
        return First(GlobalData::Configurations->LeagueCrates, [&](auto& crate) { return crate.id == id; });
    }
    static List<std::string> NewCars(const List<ResourceItem>& prizes) {
        List<std::string> cars;
        for (const ResourceItem& item : prizes)
            if (item.Id.starts_with("blueprint_")) cars.push_back(item.Id);
        auto isOwned = [](const std::string& id) {
            return First(User().Cars, [&](auto& car) {
                return ConfigurationsExtensions::GetStockConfiguration(car)->blueprintId == id;
            });
        };
        std::erase_if(cars, isOwned);
        return cars;
    }
    static void Boost(const char* booster) {
        Profile().Boosters = {New<BoosterData>(BoosterData{.Id = booster, .Started = GameDateTime::UtcNow()})};
    }
};

}  // namespace

TEST_F(Crates, GiveWhatTheyPromise) {
    int rolls = 0;
    for (int round = 0; round < 40; ++round)
        for (const auto& crate : GlobalData::Configurations->LeagueCrates) {
            Profile().NewCarsPerDayReceived = 0;
            auto prizes = CratesUtils::GenerateRandomPrizes(*crate);
            SCOPED_TRACE(crate->id);
            ASSERT_FALSE(prizes.empty());
            ASSERT_EQ(prizes[0].Id == "silver" ? prizes[0].Amount : 0, crate->money);
            auto fresh = NewCars(prizes);
            // A crate whose only other kinds are too few leaves cards out; the shipped ones never do.
            ASSERT_EQ(Cards(prizes), crate->cardsTotalAmount);
            ASSERT_LE(prizes.Count() - (crate->money > 0), crate->maxSlots);
            for (const auto& entry : CratesUtils::GetGuaranties(*crate))
                ASSERT_GE(Cards(prizes, entry.rarity), entry.count) << entry.rarity;
            ASSERT_LE(fresh.Count(), 1) << "one new car in a crate";
            ASSERT_EQ(Profile().NewCarsPerDayReceived, fresh.Count());
            ++rolls;
        }
    EXPECT_GT(rolls, 3000);
}

TEST_F(Crates, BringNoMoreNewCarsThanADayAllows) {
    Own("aurelle_wren");
    Profile().NewCarsPerDayReceived = 4;
    for (int i = 0; i < 200; ++i)
        ASSERT_THAT(NewCars(CratesUtils::GenerateRandomPrizes(*Crate("crate_giant_0"))), testing::IsEmpty());
    EXPECT_EQ(Profile().NewCarsPerDayReceived, 4);
}

TEST_F(Crates, HoldBackBlueprintsThatAreForSale) {
    Ptr<LeagueCratesConfig> crate = LeagueCratesConfig::Copy(*Crate("crate_gold_0"));
    crate->blueprintsPool = {"blueprint_d_c", "blueprint_f_m", "blueprint_s_wrx"};
    crate->partsPool = {};
    crate->cardsGuaranty = {};
    crate->money = 0;
    Profile().LeagueMarket.NewCarBlueprintId = "blueprint_d_c";
    auto bank = First(GlobalData::Configurations->Bank, [](auto& offer) { return offer.id == "bankitem_pack_3"; });
    bank->otherPrizes.push_back("blueprint_f_m(3)");
    auto offer = New<BankSpecialOfferData>();
    offer->ItemId = bank->id;
    offer->Expires = GameDateTime::UtcNow() + TimeSpan::FromHours(1);
    Profile().Bank.SpecialOffers = {offer};
    auto first = [&] { return CratesUtils::GenerateRandomPrizes(*crate)[0].Id; };
    for (int i = 0; i < 30; ++i) ASSERT_EQ(first(), "blueprint_s_wrx");
    offer->IsClaimed = true;
    std::set<std::string> seen;
    for (int i = 0; i < 60; ++i) seen.insert(first());
    EXPECT_THAT(seen, testing::ElementsAre("blueprint_f_m", "blueprint_s_wrx"));
}

TEST_F(Crates, GuaranteesThatCantBeMetEnd) {
    Ptr<LeagueCratesConfig> crate = LeagueCratesConfig::Copy(*Crate("crate_silver_0"));
    crate->cardsGuaranty = {"legend - 5", "common-3"};
    crate->blueprintsPool = {};
    crate->partsPool = {"engine_DOVAVA_common"};
    EXPECT_EQ(Cards(CratesUtils::GenerateRandomPrizes(*crate)), crate->cardsTotalAmount);
    crate->partsPool = {};
    EXPECT_EQ(Cards(CratesUtils::GenerateRandomPrizes(*crate)), 0);
}

TEST_F(Crates, GiveFirstWhatThePlayerHasUseFor) {
    auto amount = [](const char* id, int most) { return CratesUtils::GenerateRandomPrizeAmount(id, most).Amount; };
    CarConfig& config = *GlobalData::Configurations->Cars_dic["tamarin_pip"];
    config.blueprintsPerStar = {10, 12, 30};
    EXPECT_EQ(amount("blueprint_f_m", 99), 10) << "all that the car takes";
    EXPECT_EQ(amount("blueprint_f_m", 3), 3);
    Own("tamarin_pip");
    int need = CarUtils::GetBlueprintsNeed(config);
    EXPECT_EQ(amount("blueprint_f_m", 99), 4) << "a third of what the next star takes";
    Profile().Resources["blueprint_f_m"] = need;
    EXPECT_EQ(amount("blueprint_f_m", 99), 1);
    for (int i = 0; i < 50; ++i) {
        ASSERT_THAT(amount("engine_DOVAVA_common", 99), testing::AllOf(testing::Ge(1), testing::Le(4)));
        ASSERT_EQ(amount("engine_DOVAVA_legend", 99), 1);
    }
    EXPECT_EQ(CratesUtils::GenerateRandomPrizeAmount("silver", 5), ResourceItem());
}

TEST_F(Crates, HoldTwiceTheCardsWithTheBooster) {
    Boost("booster_crate_cards");
    EXPECT_EQ(Cards(CratesUtils::GenerateRandomPrizes(*Crate("crate_gold_1"))),
              2 * Crate("crate_gold_1")->cardsTotalAmount);
}

TEST_F(Crates, ArePrizesOfOtherKindsToo) {
    Ptr<LeagueCratesConfig> opened;
    List<ResourceItem> shown;
    int taken = 0;
    Dialogs.ShowCrate = [&](Ptr<LeagueCratesConfig> crate, List<ResourceItem> prizes) {
        opened = crate;
        for (auto& prize : prizes) EXPECT_GE(Held(prize.Id), prize.Amount) << "his before he sees it";
    };
    Dialogs.ShowRewards = [&](List<ResourceItem> prizes, auto) { shown = prizes; };
    auto pay = [&](const char* prize) {
        opened = nullptr;
        GenerateCratePrizeAndShowDialog(prize, *GlobalData::Configurations->League[2], [&] { ++taken; });
        return opened;
    };
    auto rare = pay("card_part_rare:10");
    for (int i = 0; i < 20; ++i) {
        auto prizes = CratesUtils::GenerateRandomPrizes(*rare);
        ASSERT_EQ(Cards(prizes, "rare"), 10);
        for (auto& item : prizes) ASSERT_FALSE(item.Id.starts_with("blueprint"));
    }
    EXPECT_EQ(Crate("crate_cards_0")->cardsTotalAmount, 20) << "the configuration stays";
    EXPECT_TRUE(pay("card_blueprint_epic")->partsPool.empty());
    EXPECT_FALSE(pay("card:5")->blueprintsPool.empty());
    EXPECT_EQ(pay("crate_gold:3")->id, "crate_gold_2");
    EXPECT_EQ(pay("crate")->leagueIndex, 2);
    EXPECT_EQ(pay("crate_tournament")->type, "tournament") << "the same in all leagues";
    EXPECT_FALSE(pay("gold:7"));
    EXPECT_EQ(shown, List<ResourceItem>({{"gold", 7}}));
    EXPECT_EQ(Held("gold"), 7);
    taken = 0;
    Log::SetPrinting(false);
    for (const char* nothing : {"crate_of_oranges", "crate-gold", "nonsense:5"}) EXPECT_FALSE(pay(nothing)) << nothing;
    EXPECT_EQ(taken, 0) << "what can't be paid isn't marked as taken";
}

// ------------------------------------------------------------------------------------------------------- timed places

TEST_F(Crates, CostLessTheLongerTheyHaveBeenOpening) {
    auto slot = New<CrateSlotData>();
    slot->Id = "crate_crown_7";  // 100 minutes, a fifth of a gold piece a minute
    EXPECT_EQ(CrateSlotsUtils::GetOpeningCost(*slot), 20);
    std::string& price = GlobalData::Configurations->Constants_dic["gold_for_opening_per_min"];
    const std::string former = std::exchange(price, "0,2");
    EXPECT_EQ(CrateSlotsUtils::GetOpeningCost(*slot), 20) << "the usual price where a server's one can't be read";
    price = former;
    slot->IsProcess = true;
    slot->StartTime = GameDateTime::UtcNow();
    Pass(3570);
    EXPECT_EQ(CrateSlotsUtils::GetOpeningCost(*slot), 9);  // 40.5 minutes are left
    Boost("booster_crate_time");
    EXPECT_EQ(CrateSlotsUtils::GetOpeningCost(*slot), 0) << "never below nothing: it would pay the player";
    Pass(90000);
    EXPECT_EQ(CrateSlotsUtils::GetOpeningCost(*slot), 0);
}

TEST_F(Crates, OpenAtTheUsualPaceFromTheirStartWhenABoosterEnds) {
    constexpr int Minute = 60;
    auto slot = New<CrateSlotData>();
    slot->Id = "crate_magic_7";
    slot->IsProcess = true;
    slot->StartTime = GameDateTime::UtcNow();
    Profile().CrateSlots = {slot};
    Boost("booster_crate_time");
    Profile().Boosters[0]->Started = GameDateTime::UtcNow() - TimeSpan::FromHours(71);
    auto minutesLeft = [&] {
        int whole = CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*slot));
        return std::round(CrateSlotsUtils::GetRemaining(*slot, whole).TotalMinutes());
    };
    Pass(60 * Minute);
    EXPECT_EQ(minutesLeft(), 40);
    Pass(10 * Minute);
    EXPECT_EQ(minutesLeft(), 130) << "of 200";
}

TEST_F(Crates, TakeTheLowestFreePlace) {
    auto taken = [](std::vector<int> places) {
        Profile().CrateSlots.clear();
        for (int place : places) {
            Profile().CrateSlots.push_back(New<CrateSlotData>());
            Profile().CrateSlots.back()->slotIndex = place;
        }
        return CrateSlotsUtils::GetFirstFreeIndex();
    };
    EXPECT_EQ(taken({}), 0);
    EXPECT_EQ(taken({2, 1}), 0);
    EXPECT_EQ(taken({3, 0, 1}), 2);
    EXPECT_EQ(taken({0, 1, 2, 3}), 4);
}

TEST_F(Crates, ComeInTheOrderOfTheQueue) {
    std::string order;
    for (int i = 0; i < 16; ++i) order += CrateSlotsUtils::GetNextCrate()->type[0];
    EXPECT_EQ(order, "tssgsssgscsgsmss") << "the first one only once";
    Profile().Resources["league_rating_points"] = GlobalData::Configurations->League[1]->ratingMin;
    EXPECT_EQ(CrateSlotsUtils::GetNextCrate()->id, "crate_gold_1");
    Profile().LeagueCratesNumber = -5;  // of a damaged save
    EXPECT_TRUE(CrateSlotsUtils::GetNextCrate());
}

TEST_F(Crates, OfALeagueHoldMoreThanThoseOfTheFirst) {
    std::vector<std::pair<int, int>> more;  // percents of cards and silver
    for (auto& league : GlobalData::Configurations->League)
        more.emplace_back(CrateSlotsUtils::GetAdditionalPercentsOfCardsToLeague(league->index),
                          CrateSlotsUtils::GetAdditionalPercentsOfCoinsToLeague(league->index));
    EXPECT_THAT(
        more, testing::ElementsAreArray(std::vector<std::pair<int, int>>{
                  {0, 0}, {20, 35}, {41, 82}, {62, 147}, {83, 234}, {104, 352}, {125, 513}, {148, 730}, {167, 1019}}));
}

// ------------------------------------------------------------------------------------------------------ static crates

TEST_F(Crates, ThatFillWithCupsCostWhatIsMissing) {
    GlobalData::Configurations->Constants_dic["goldForCups"] = "10";
    struct {
        int needed, cups, price, cheaper;
    } cases[] = {{10, 7, 1, 1}, {60, 0, 6, 5}, {60, 23, 4, 3}, {10, 12, 1, 1}, {400, 40, 36, 27}};
    for (auto& [needed, cups, price, cheaper] : cases) {
        EXPECT_EQ(StaticCrateRules::GetFullPrice(needed, cups), price);
        EXPECT_EQ(StaticCrateRules::GetDiscountPrice(price), cheaper);
        EXPECT_EQ(StaticCrateRules::IsCheaper({.isDiscount = true}, price), cheaper < price);
    }
}

TEST_F(Crates, ThatAreFullAreNeverSold) {
    auto slot = StaticCrateRules::GetSlot("gold");
    slot->cupsToOpen = 60;
    slot->cups = 70;
    Profile().Resources["gold"] = 5;
    EXPECT_TRUE(StaticCrateRules::OpenForGold(*slot, StaticCrateRules::GetPrice(*slot)));
    EXPECT_EQ(Profile().Resources["gold"], 5);
    EXPECT_EQ(slot->cups, 10);
    slot->cups = 70;
    EXPECT_TRUE(StaticCrateRules::Open(*slot));
    EXPECT_EQ(slot->cups, 10) << "the rest is for the next one";
}

TEST_F(Crates, TheDiscountGoesToAnotherCrateEachHour) {
    List<Ptr<CrateStaticSlotData>> slots;
    for (const char* type : StaticCrateRules::Types) slots.push_back(StaticCrateRules::GetSlot(type));
    EXPECT_EQ(StaticCrateRules::GetSlot("gold"), slots[1]) << "made once";
    auto cheap = [&] {
        std::string found;
        for (auto& slot : slots)
            if (slot->isDiscount) found += slot->crateType;
        return found;
    };
    ASSERT_TRUE(StaticCrateRules::MoveDiscount(slots));
    std::string last = cheap();
    for (int i = 0; i < 50; ++i) {
        Pass(3599);
        ASSERT_FALSE(StaticCrateRules::MoveDiscount(slots));
        ASSERT_EQ(cheap(), last);
        Pass(2);
        ASSERT_TRUE(StaticCrateRules::MoveDiscount(slots));
        ASSERT_NE(std::exchange(last, cheap()), cheap());
        ASSERT_THAT(last, testing::AnyOf("silver", "gold", "crown", "magic"));
    }
}
