#include <gmock/gmock.h>

#include <set>

#include "game/rules/BoardLayout.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/Championships.h"
#include "game/rules/EntryRules.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/SeasonBoards.h"
#include "tests/game/rules/RulesFixture.h"

// ------------------------------------------------------------------------------------------------------- leaderboards

namespace {

std::string Rows(const List<int>& ranges, int listed, int own) {
    std::string text;
    int entries = 0;
    auto close = [&] {
        if (entries) text += "+" + std::to_string(entries) + " ";
        entries = 0;
    };
    for (const BoardRow& row : BoardLayout(ranges, listed, own).rows) {
        if (row.kind == BoardRow::Kind::Entry) {
            ++entries;
            continue;
        }
        close();
        text += (row.kind == BoardRow::Kind::Own ? "own" : "top") + std::to_string(row.number) + " ";
    }
    close();
    return text;
}

}  // namespace

TEST(BoardLayout, TitlesStandBeforeTheirPlacesAndTheOwnRowInItsRange) {
    const List<int>& season = SeasonBoards::Ranges();
    const List<int> day{1, 10, 25, 100, 500, 1000};
    struct {
        const List<int>& ranges;
        int listed, own;
        const char* rows;
    } cases[] = {
        {season, 100, 42, "top1 +1 top2 +1 top3 +1 top10 +7 top50 +40 top100 +50 top250 top500 top1000 "},
        {season, 100, 150, "top1 +1 top2 +1 top3 +1 top10 +7 top50 +40 top100 +50 top250 own150 top500 top1000 "},
        {season, 100, 700, "top1 +1 top2 +1 top3 +1 top10 +7 top50 +40 top100 +50 top250 top500 top1000 own700 "},
        {season, 100, 1500, "top1 +1 top2 +1 top3 +1 top10 +7 top50 +40 top100 +50 top250 top500 top1000 "},
        {season, 30, 0, "top1 +1 top2 +1 top3 +1 top10 +7 top50 +20 top100 top250 top500 top1000 "},
        {season, 0, 0, "top1 top2 top3 top10 top50 top100 top250 top500 top1000 "},
        {day, 100, 350, "top1 +1 top10 +9 top25 +15 top100 +75 top500 own350 top1000 "},
        {day, 12, 3, "top1 +1 top10 +9 top25 +2 top100 top500 top1000 "},
    };
    for (auto& one : cases) EXPECT_EQ(Rows(one.ranges, one.listed, one.own), one.rows);
    EXPECT_EQ(BoardLayout(season, 100, 42).RowOf(42), 46);
    EXPECT_EQ(BoardLayout(season, 100, 150).RowOf(150), 107);
    EXPECT_EQ(BoardLayout(season, 100, 0).RowOf(0), -1);
}

// -------------------------------------------------------------------------------------- with the shipped configuration

namespace {

class Competitions : public RulesTest {
protected:
    Competitions() {
        GlobalData::LoadConfigurations(true);
        for (auto& car : GlobalData::Configurations->Cars)
            if (car->active > 0 && Cars().Count() < 6) Cars().push_back(CarBuilding::ToCarData(*car));
        for (const char* id : {"engine_DOVAVA_common", "engine_VOVAZ_epic", "tyre_ZIVEVU_rare"}) {
            auto card = New<CarCardData>();
            card->Id = id;
            Profile().CarUpgradeCards.push_back(card);
        }
        SetClock(DateTime(2021, 1, 6, 15));  // championship days begin at 12
    }
    static List<Ptr<CarData>>& Cars() { return User().Cars; }
};

}  // namespace

TEST_F(Competitions, EveryOfferOfDuelsHasOneGoldStakeWithinItsLimits) {
    Profile().Resources = {{"silver", 12000}, {"gold", 90}, {"pvp_points", 40}};
    std::set<int> goldPlaces;
    int mostSilver = 0;
    for (int i = 0; i < 300; ++i) {
        Profile().PvpWins = i % 5;
        PvpUtils::MakeOffer();
        ASSERT_TRUE(PvpUtils::CheckPvpSlots());
        int gold = 0;
        for (auto& rival : Profile().PvpSlots) {
            bool isGold = rival->rate.Id == "gold";
            if (isGold) goldPlaces.insert(static_cast<int>(rival->slot));
            gold += isGold;
            if (!isGold) mostSilver = std::max(mostSilver, rival->rate.Amount);
            ASSERT_GE(rival->rate.Amount, isGold ? 5 : 100);
            ASSERT_LE(rival->rate.Amount, isGold ? 40 : 1000);
            ASSERT_TRUE(isGold || rival->rate.Amount % 10 == 0);
            ASSERT_GE(rival->pvp_points, 10);
            ASSERT_EQ(rival->pvp_points % 5, 0);
            ASSERT_GT(PvpUtils::CogOf(*rival), 0);
            ASSERT_TRUE(rival->carData->UpgradeCards[1].empty()) << "the player has no nitro card";
        }
        ASSERT_EQ(gold, 1);
    }
    EXPECT_EQ(goldPlaces.size(), 3u);
    for (auto& league : GlobalData::Configurations->League)
        if (league->index > 0) EXPECT_GT(10 * league->silverWin, mostSilver) << "or duels are the only way to earn";
}

TEST_F(Competitions, NoRivalIsAboveTheHighestLevel) {
    auto& highest = *GlobalData::Configurations->Levels.back();
    Profile().Resources = {{"xp", highest.minExp}};
    int most = 0;
    for (int i = 0; i < 50; ++i) most = std::max(most, PvpUtils::GetPvpRival(PvpSlotEnum::Slot01)->level);
    EXPECT_EQ(most, highest.index);
}

TEST_F(Competitions, ADuelTakesItsStakeAndTheOfferOnce) {
    PvpUtils::MakeOffer();
    Ptr<PvpSlot> rival = Profile().PvpSlots[0];
    Profile().Resources[rival->rate.Id] = rival->rate.Amount - 1;
    EXPECT_FALSE(PvpUtils::Start(rival));
    EXPECT_EQ(Profile().PvpSlots.Count(), 3);
    EXPECT_FALSE(Profile().PvpLastSlot);
    Profile().Resources[rival->rate.Id] = rival->rate.Amount;
    EXPECT_TRUE(PvpUtils::Start(rival));
    EXPECT_EQ(Profile().GetResource(rival->rate.Id), 0);
    EXPECT_TRUE(Profile().PvpSlots.empty());
    EXPECT_EQ(Profile().PvpLastSlot, rival);
    PvpUtils::MakeOffer();
    SetClock(GameDateTime::UtcNow() + TimeSpan::FromSeconds(PvpUtils::LifeTime));
    EXPECT_FALSE(PvpUtils::CheckPvpSlots()) << "its minute is over";
}

TEST_F(Competitions, AChampionshipIsPaidAfterItsDay) {
    using enum Championships::EnumChampionshipItemType;
    auto championship =
        First(Championships::Today(), [](auto& one) { return !Entry::CarsFor(Entry::Of(one)).empty(); });
    ASSERT_TRUE(championship);
    std::string id = std::to_string(championship->id);
    EXPECT_EQ(Championships::StateOf(*championship), Current);
    auto driven = New<CarData>(*Entry::CarsFor(Entry::Of(*championship))[0]);
    driven->UpgradeCards = {"engine_DOVAVA_common"};
    Championships::MakeRace(*championship, driven);
    EXPECT_EQ(Championships::StoreTime(0, *driven), 0) << "a lost run leaves no time";
    EXPECT_EQ(Championships::StoreTime(31.5f, *driven), 0);
    auto slower = New<CarData>(*driven);
    slower->UpgradeCards.clear();
    Championships::MakeRace(*championship, slower);
    EXPECT_EQ(Championships::StoreTime(32, *slower), 31.5f) << "the latest one counts here";
    EXPECT_EQ(Championships::BestTime(Profile().ChampionshipSave.at(id)), 31.5f) << "the day's place goes by it";
    const std::string active = std::exchange(Profile().ActiveCarModel, "another");
    auto told = Championships::CarOf(Profile().ChampionshipSave.at(id));
    EXPECT_TRUE(told && told->Model == driven->Model && told->UpgradeCards == driven->UpgradeCards) << "with that car";
    Profile().ActiveCarModel = active;
    EXPECT_EQ(Championships::CountPrizes(), 0);
    EXPECT_TRUE(Championships::IsOpen(*championship));

    SetClock(DateTime(2021, 1, 7, 11, 59));
    EXPECT_EQ(Championships::StateOf(*championship), Current);
    SetClock(DateTime(2021, 1, 7, 12));
    EXPECT_EQ(Championships::StateOf(*championship), Complete);
    EXPECT_FALSE(Championships::IsOpen(*championship)) << "a new run would take the won one's place";
    EXPECT_FALSE(Championships::Tidy()) << "a prize waits there";
    EXPECT_EQ(Championships::OverIn(championship->slot), List<std::string>{id});
    Championships::Take(id);
    EXPECT_EQ(Championships::StateOf(*championship), Current);

    Championships::MakeRace(*championship, New<CarData>(*Entry::CarsFor(Entry::Of(*championship))[0]));
    Profile().ChampionshipSave["999"] = ChampionshipSaveData(DateTime(2021, 1, 1));
    SetClock(DateTime(2021, 1, 9, 13));  // it is offered again
    const int marked = Championships::CountNew();
    EXPECT_TRUE(Championships::Tidy());
    EXPECT_EQ(marked, Championships::CountNew()) << "a lost run of another day hides nothing";
    EXPECT_EQ(Profile().ChampionshipSave.size(), 1u) << "never won";
    EXPECT_TRUE(Profile().ChampionshipSave.contains("999")) << "another configuration may know it again";
}

TEST_F(Competitions, AClosedChampionshipLeadsToACarThatOpensIt) {
    for (auto& championship : GlobalData::Configurations->Championship) {
        User().Cars.clear();
        const std::string car = Championships::CarToBuy(*championship);
        ASSERT_FALSE(car.empty()) << championship->id;
        User().Cars = {CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(car))};
        EXPECT_FALSE(Entry::CarsFor(Entry::Of(*championship)).empty()) << championship->id;
        EXPECT_NE(Championships::CarToBuy(*championship), car) << "he has it";
    }
}

// The others on a championship's board drive about as fast as he can.
TEST_F(Competitions, WhoTakesHisCardsOffMeetsTheSameOthers) {
    for (auto& championship : GlobalData::Configurations->Championship) {
        SCOPED_TRACE(championship->id);
        const EntryRules rules = Entry::Of(*championship);
        const int before = Championships::BestCog(*championship);
        int worn = 0;
        for (auto& car : Entry::CarsFor(rules)) {
            for (int slot = 0; slot < Entry::Slots; ++slot)
                if (auto cards = Entry::CardsFor(rules, slot); !cards.empty()) car->UpgradeCards[slot] = cards[0]->Id;
            if (int cog = Entry::CogWith(*car, car->UpgradeCards); Entry::AllowsCog(rules, cog))
                worn = std::max(worn, cog);
        }
        EXPECT_GE(before, worn);
        EXPECT_EQ(Championships::BestCog(*championship), before);
        for (auto& car : Cars()) car->UpgradeCards = List<std::string>(Entry::Slots);
    }
}

TEST_F(Competitions, PlacesArePaidByTheirRange) {
    const SeasonBoard& board = SeasonBoards::Of(EnumLeadersTab::LeaguePoints);
    auto gold = [](const List<std::string>& prizes) { return prizes.empty() ? "" : prizes[0]; };
    EXPECT_EQ(gold(SeasonBoards::PrizesFor(board, 0)), "");
    EXPECT_EQ(gold(SeasonBoards::PrizesFor(board, 7)), "gold:300");
    EXPECT_EQ(gold(SeasonBoards::PrizesFor(board, 250)), "gold:80");
    EXPECT_EQ(gold(SeasonBoards::PrizesFor(board, 251)), "gold:50");
    EXPECT_EQ(gold(SeasonBoards::PrizesFor(board, 1001)), "");
}

TEST_F(Competitions, ACarFromOutsideShowsWhatThisGameKnows) {
    CarData received;
    received.Model = Cars()[0]->Model;
    received.Stars = 99;
    received.UpgradeCards = {"engine_DOVAVA_common", "from_the_future"};
    auto vinyl = New<VinylItem>();
    vinyl->Id = "no_such_vinyl";
    received.Vinyls.push_back(vinyl);
    auto wheels = New<ExternalPartData>(
        *First(Cars()[0]->ExternalParts, [](auto& part) { return part.PartType == ExternalPartType::disk; }));
    received.ExternalParts = {nullptr, wheels};
    received.Materials = {nullptr};
    for (const char* size : {"nan", "1e9", "-1"}) {
        wheels->AdditionalParams["rimSize"] = size;
        Ptr<CarData> shown = ForeignCar(received);
        for (auto& part : shown->ExternalParts)
            EXPECT_NE(part->AdditionalParams["rimSize"], size) << "wheels that nobody sees, or that fill the screen";
    }
    Ptr<CarData> car = ForeignCar(received);
    ASSERT_TRUE(car);
    EXPECT_EQ(car->ExternalParts.Count(), Cars()[0]->ExternalParts.Count());
    EXPECT_TRUE(car->Vinyls.empty());
    EXPECT_EQ(car->UpgradeCards[0], "engine_DOVAVA_common");
    EXPECT_EQ(car->UpgradeCards[1], "");
    EXPECT_LE(car->Stars, GlobalData::Configurations->Cars_dic.at(car->Model)->starsMax);
    received.Model = "no_such_car";
    EXPECT_FALSE(ForeignCar(received));
}
