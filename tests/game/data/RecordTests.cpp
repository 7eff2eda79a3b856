#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "game/data/Configurations.h"
#include "game/data/JsonConverters.h"
#include "game/data/SerializeExtensions.h"
#include "game/data/UserData.h"

using namespace Game;
using SerializeExtensions::Deserialize;
using SerializeExtensions::Serialize;
using testing::HasSubstr;

TEST(Records, ANewProfileIsWrittenWithItsDefaults) {
    std::string json = Serialize(ProfileData());
    for (const char* part : {R"("IdRelease":null)", R"("Updated":"0001-01-01T00:00:00Z")", R"("Nickname":"NewPlayer")",
                             R"("TutorialProgress":0)", R"("Resources":{})", R"("LeagueMarket":{"UpdatedByUser":0)",
                             R"("CurrentTournamentID":"")", R"("PvpLastSlot":null)", R"("SeriesAutoraceResults":[])",
                             R"("QuestNextIndex":1)", R"("PurchasesAmount":0)"})
        EXPECT_THAT(json, HasSubstr(part));
}

TEST(Records, AProfileComesBackAsItWasSaved) {
    ProfileData profile;
    profile.Resources = {{"gold", 12}, {"carXP", 3}};
    profile.UtcOffset = TimeSpan::FromHours(-3.5);
    profile.ResourcesTimers["arena_ticket"] = DateTime(2024, 2, 29, 13, 5, 9);
    profile.SeriesAutoraceResults = {true, false};
    auto slot = New<CrateSlotData>();
    slot->SetIsOpen(true);
    profile.CrateSlots.push_back(slot);
    profile.PvpLastSlot = New<PvpSlot>();
    profile.PvpLastSlot->carData = New<CarData>();
    profile.PvpLastSlot->rate = {"silver", 500};
    std::string json = Serialize(profile);
    auto read = Deserialize<ProfileData>(json);
    EXPECT_EQ(Serialize(*read), json);
    EXPECT_TRUE(read->CrateSlots[0]->IsOpen());
    EXPECT_EQ(read->PvpLastSlot->carData->SlotLevels.size(), 6u);
}

TEST(Records, WhateverATextHoldsItCanBeReadAgain) {
    struct {
        std::string text, read;
    } cases[] = {
        {"Жми 走 🚗", "Жми 走 🚗"}, {"\"\\/\n\t\x01\x7f", "\"\\/\n\t\x01\x7f"}, {"cut off \xd0", "cut off \uFFFD"}};
    for (auto& [text, read] : cases) {
        ProfileData profile;
        profile.Nickname = text;
        profile.Resources[text] = 3;
        auto again = Deserialize<ProfileData>(Serialize(profile));
        EXPECT_EQ(again->Nickname, read);
        EXPECT_EQ(again->Resources[read], 3);
    }
}

TEST(Records, AKeyThatAnOlderFileLacksKeepsItsDefault) {
    auto profile = Deserialize<ProfileData>(R"({"PvpWins":3,"NoLongerKnown":[1,{}],"Flag":null})");
    EXPECT_EQ(profile->PvpWins, 3);
    EXPECT_EQ(profile->Nickname, "NewPlayer");
    EXPECT_EQ(profile->CrateQuest.QuestNextIndex, 1);
}

TEST(Records, FinalPriceRoundsHalvesToEvenAndIsWrittenButNotRead) {
    struct {
        int price;
        float discount;
        int final;
    } cases[] = {{5, 0.5f, 2}, {7, 0.5f, 4}, {3, 0.5f, 2}, {1, 0.5f, 0}, {9, 0, 9}, {9, 1, 0}};
    for (auto& [price, discount, final] : cases) {
        MarketItem item;
        item.PriceAmount = price, item.PriceDiscount = discount;
        EXPECT_EQ(item.PriceFinal(), final) << price;
        EXPECT_THAT(Serialize(item), HasSubstr("\"PriceFinal\":" + std::to_string(final)));
    }
    EXPECT_EQ(Deserialize<MarketItem>(R"({"PriceAmount":10,"PriceFinal":99})")->PriceFinal(), 10);
}

TEST(Records, AnOpenCrateIsNoLongerBeingOpened) {
    CrateSlotData slot;
    slot.IsProcess = true;
    slot.SetIsOpen(false);
    EXPECT_TRUE(slot.IsProcess);
    slot.SetIsOpen(true);
    EXPECT_FALSE(slot.IsProcess);
}

TEST(Records, ANewCarHasSixFreeSlotsAndItsOwnId) {
    CarData car;
    EXPECT_THAT(car.Id, testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
    EXPECT_NE(car.Id, CarData().Id);
    EXPECT_THAT(Serialize(car),
                HasSubstr(R"("SlotLevels":[1,1,1,1,1,1],"UpgradeCards":[null,null,null,null,null,null])"));
}

TEST(Records, ACopiedCarSharesNothingAndForgetsExperienceAndSlots) {
    CarData car;
    car.Experience = 5, car.FinishCount = 70, car.Stars = 2, car.SlotLevels[3] = 4, car.UpgradeCards[2] = "engine";
    car.Materials.push_back(New<MaterialData>(MaterialType::body, PaintType::Matted, List<std::string>{"Red"}));
    car.AddCacheValue("cog", 120);
    CarData copy(car);
    copy.Materials[0]->Paints[0] = "Blue";
    EXPECT_EQ(car.Materials[0]->Paints[0], "Red");
    EXPECT_FALSE(copy.GetCachedValue("cog").has_value());
    EXPECT_EQ(copy.Id, car.Id);
    EXPECT_EQ(copy.FinishCount, 70);
    EXPECT_EQ(copy.UpgradeCards[2], "engine");
    EXPECT_EQ(copy.Experience, 0);
    EXPECT_EQ(copy.SlotLevels[3], 1);
}

// The text decides which record it becomes.
TEST(Records, JsonConvertersMakeAndFillTheirObjects) {
    struct Cars : JsonCreationConverter<CarCardData> {
        Ptr<CarCardData> Create(const std::string& object) const override {
            auto made = New<CarCardData>();
            if (object.find("rare") != object.npos) made->CarModels = {"every"};
            return made;
        }
    } cars;
    Ptr<CarCardData> read = cars.Read("{\"Id\": \"rare\", \"Level\": 3}");
    EXPECT_EQ(read->CarModels, List<std::string>{"every"});
    EXPECT_EQ(read->Level, 3);
    EXPECT_EQ(cars.Read(cars.Write(*read))->Id, "rare");
    EXPECT_EQ(Vector3ListConverter().Write({{1, 2, 3}}), "[{\"x\":1.0,\"y\":2.0,\"z\":3.0}]");
    EXPECT_ANY_THROW(Vector3ListConverter().Read("[]"));
}

TEST(Records, AdditionalParametersFallBackToTheirDefault) {
    using namespace ExternalPartDataExtensions;
    ExternalPartData part;
    EXPECT_EQ(GetAdditionalParameter(part, ExternalPartAddParamType::rimSize), "");
    EXPECT_EQ(GetAdditionalParameter(part, ExternalPartAddParamType::rimSize, 0.5f), "0.5");
    SetAdditionalParameter(part, ExternalPartAddParamType::rimSize, 0.75f);
    EXPECT_EQ(part.AdditionalParams["rimSize"], "0.75");
}

TEST(Records, ConfigurationRecordsAnswerForWhatTheyDontKnow) {
    EXPECT_EQ(CarUpgradeCardsConfig::GetSlotType(6) + CarUpgradeCardsConfig::GetSlotType(-1), "");
    EXPECT_EQ(CarUpgradeCardsConfig::GetSlotIndex("special"), 5);
    EXPECT_EQ(CarUpgradeCardsConfig::GetSlotIndex("wings"), 0);
    CarConfig car;
    car.wheels = {"rim", "White", "Black", "low", "big"};
    EXPECT_EQ(car.GetWheelInfo().wheelSize, 0);
    EXPECT_EQ(car.GetWheelInfo().stanceId, "low");
    EXPECT_TRUE(car.GetSkillInfo("skill_wings").empty());
    CarUpgradeStagesConfig stages;
    stages.amount = 7;
    EXPECT_ANY_THROW(stages.GetItems());
    CareerConfig race;
    race.rival2 = "bot", race.rival2Replay = "replay";
    ASSERT_EQ(race.GetAllRivalsConfig().size(), 1u);
    EXPECT_EQ(race.GetAllRivalsConfig()[0].replay, "replay");
}
