#include "engine/core/Errors.h"
#include "game/car/CarRenders.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DayRotation.h"
#include "game/rules/ProfileRepair.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/RaceData.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/rules/RulesFixture.h"

using namespace CarDataExtensions;
using namespace CarBuilding;
using namespace ConfigurationsExtensions;
using namespace DayRotation;
using namespace ProgressionRules;
using testing::ElementsAre;

namespace {

class CarRulesTest : public RulesTest {
protected:
    // Puts cards of these levels into the slots of a car.
    static CarData& Fit(CarData& car, std::map<std::string, int> levels) {
        int slot = 0;
        for (auto& [id, level] : levels) {
            Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = id, .Level = level}));
            car.UpgradeCards[slot++] = id;
        }
        return car;
    }
    static const CarConfig& Fox() { return *GlobalData::Configurations->Cars_dic.at("fox"); }
};

}  // namespace

TEST_F(CarRulesTest, CardsStarsAndBrandsMakeTheParameters) {
    using enum CarParameterType;
    struct {
        int stars;
        std::map<std::string, int> cards;
        CarParameterType parameter;
        float value;
    } cases[] = {
        {1, {}, ENGINE_POWER, 100},
        {1, {{"piston", 1}}, ENGINE_POWER, 130},                // one card is no combo
        {1, {{"piston", 1}, {"valve", 1}}, ENGINE_POWER, 175},  // half way, half as much again for two of a brand
        {1, {{"piston", 1}, {"valve", 1}}, GRIP, 1.1f},         // not in the combo; the second row doesn't count
        {1, {{"piston", 2}, {"valve", 2}}, ENGINE_POWER, 200},  // never past the end
        {1, {{"piston", 3}}, ENGINE_POWER, 200},
        {2, {{"piston", 1}, {"valve", 1}}, ENGINE_POWER, 165},  // the combo is for one star
        {2, {}, WEIGHT, 1080},
        {2, {}, GEARBOX, 4500},
        {2, {{"valve", 1}}, CONTROL, 2},  // stars don't count
        {3, {}, SPEED_MAX, 240},
    };
    for (auto& [stars, cards, parameter, value] : cases) {
        Profile().CarUpgradeCards.clear();
        EXPECT_FLOAT_EQ(CalculateCarParamPlayer(Fit(Own("fox", stars), cards), parameter), value)
            << stars << " stars, " << cards.size() << " cards, " << EnumToText(parameter);
    }
    EXPECT_EQ(CalculateCarParamPlayer(Own("fox"), static_cast<CarParameterType>(10)), 0);
}

TEST_F(CarRulesTest, TheRatingIsRoundedToTheNearest) {
    EXPECT_EQ(CalculateCog(300, 5000, 1.5f, 1200, 100), 179);
    EXPECT_EQ(GetCog(Own("elk")), 1073);  // a model that isn't in the game
    EXPECT_EQ(GetCog(Ptr<CarData>()), 0);
    CarData& car = Own("fox");
    EXPECT_EQ(GetCog(car), 34);
    Fit(car, {{"piston", 2}});
    EXPECT_EQ(GetCog(car), 34);  // until somebody asks for the new one
    EXPECT_EQ(GetCog(car, true), 66);
    EXPECT_EQ(GetCog(car), 66);
    EXPECT_GT(GetCogMax(car), GetCog(car));
    GlobalData::LoadConfigurations(true);
    for (auto& tier : GlobalData::Configurations->CarTechLevels) EXPECT_EQ(GetTechLevelConfig(tier->cogMin), tier);
}

TEST_F(CarRulesTest, TheBetterCarsGetTheOddTickets) {
    CarData &fox = Own("fox"), &elk = Own("elk"), &second = Own("elk");
    List<std::string> models = {"fox", "elk"};
    std::vector<int> tickets;
    for (int all : {5, 4, 3, 2})
        for (CarData* car : {&fox, &elk, &second}) tickets.push_back(GetCarRaceRetryMax(*car, all, models));
    EXPECT_THAT(tickets, ElementsAre(1, 2, 2, 1, 2, 1, 1, 1, 1, 1, 1, 1));
}

TEST_F(CarRulesTest, RivalsAreRatedByTheirOwnNumbers) {
    RaceMember rival{.MemberType = RaceMemberType::Bot};
    EXPECT_THROW(rival.GetCog(), Error);
    rival.Parameters = New<RaceMemberParameters>();
    rival.Parameters->Power = 150;
    rival.Parameters->Nitro = 100;
    rival.Parameters->Grip = 1.5f;
    rival.Parameters->Gearbox = 5000;
    rival.Parameters->Weight = 1200;
    rival.Parameters->PowerCoeff = 2;
    EXPECT_EQ(rival.GetCog(), 179);
    rival.Parameters->ClanCoeff = 0.1f;
    EXPECT_GT(rival.GetCog(), 179);
}

TEST_F(CarRulesTest, SkillsCostAndGiveWhatTheirRowSays) {
    CarData& car = Own("fox");
    EXPECT_THAT(CalculateSkillPrice(car, "skill_power", 1), ElementsAre(ResourceItem("silver", 110)));
    EXPECT_THAT(CalculateSkillPrice(car, "skill_power", 11), ElementsAre(ResourceItem("silver", 1010)));
    EXPECT_FLOAT_EQ(CalculateSkillPower(car, "skill_power", 1), 100);
    EXPECT_NEAR(CalculateSkillPower(car, "skill_power", 11), 200, 0.01);
    EXPECT_EQ(GetSkillSortingIndex("skill_weight"), 4);
    EXPECT_THROW(GetSkillPowerMin(car, "skill_unknown"), RangeError);
    CarSkillItem skill{.Id = "skill_power"};
    EXPECT_FALSE(CanIncreaseSkill(car, skill));
    UserProfileExtensions::AddResource(User(), "silver", 110);
    EXPECT_TRUE(CanIncreaseSkill(car, skill));
}

TEST_F(CarRulesTest, LoadedCarsAreRepaired) {
    Own("fox"), Own("elk"), Own("unheard"), Own("elk");
    User().Cars[0]->ExternalParts = {New<ExternalPartData>("", static_cast<ExternalPartType>(3)),
                                     New<ExternalPartData>("", ExternalPartType::disk)};
    Profile().ActiveCarModel = "elk";
    ProfileRepair::Validate(User());
    ASSERT_EQ(User().Cars.size(), 1u);
    EXPECT_EQ(User().Cars[0]->ExternalParts.size(), 15u) << "the unknown one is gone, the missing ones are back";
    EXPECT_EQ(UserProfileExtensions::GetActiveCar(User()), User().Cars[0]);

    CarData& car = *User().Cars[0];
    car.Nickname = "a-12 xyzVY345678";
    FixNickname(car);
    EXPECT_EQ(car.Nickname, "12xz34567");
    AddExperience(car, 5);
    AddExperience(car, -9);
    EXPECT_EQ(car.FinishCount, 0);
}

TEST_F(CarRulesTest, ANewCarHasAllThatACarNeeds) {
    Ptr<CarData> car = ToCarData(Fox());
    EXPECT_EQ(car->ExternalParts.size(), 15u);
    EXPECT_EQ(car->Skills.size(), 5u);
    EXPECT_EQ(car->StanceId, "sport");
    auto part = [&](const CarData& of, ExternalPartType type) {
        return First(of.ExternalParts, [&](auto& entry) { return entry.PartType == type; });
    };
    EXPECT_EQ(part(*car, ExternalPartType::tyre)->PartId, "tyre_001");
    EXPECT_EQ(part(*car, ExternalPartType::disk)->PartId, "rim_001");
    struct {
        MaterialType type;
        PaintType finish;
        List<std::string> paints;
    } materials[] = {{MaterialType::body, PaintType::Matted, {"Red"}},
                     {MaterialType::glass, PaintType::Undefined, {"Blue"}},
                     {MaterialType::rim, PaintType::Undefined, {"Red", "Blue"}}};
    for (auto& [type, finish, paints] : materials) {
        Ptr<MaterialData> material = GetDefaultMaterialData(Fox(), type);
        EXPECT_EQ(material->PaintType, finish) << EnumToText(type);
        EXPECT_EQ(material->Paints, paints) << EnumToText(type);
    }
    auto plain = ToCarData(*GlobalData::Configurations->Cars_dic.at("owl"));
    EXPECT_EQ(plain->StanceId, "default");
    EXPECT_EQ(part(*plain, ExternalPartType::tyre)->PartId, "tyre_000");
}

TEST_F(CarRulesTest, RivalsLookApartAsLongAsThereAreLooks) {
    CarData& own = Own("fox");
    own.Materials = {New<MaterialData>(MaterialType::body, PaintType::Matted, List<std::string>{"Blue"})};
    ClearRivalsTempData(User(), User().Cars[0]);
    std::set<std::string> bodies;
    for (int i = 0; i < 5; ++i) {
        Ptr<CarData> rival = CarUtils::GenerateCar("fox");
        if (i < 2) bodies.insert(rival->Materials[0]->Paints[0]);
    }
    EXPECT_EQ(bodies, (std::set<std::string>{"Red", "White"}));
    EXPECT_EQ(User().rivalWheelColors.size(), 4u);
    EXPECT_EQ(User().rivalCarColors.size(), 3u);
}

TEST_F(CarRulesTest, ACarIsClaimedOnceItsBlueprintsAreThere) {
    std::string claimed;
    Dialogs.ClaimCar = [&](std::string id) -> Task<> {
        claimed = id;
        co_return;
    };
    Profile().Resources["blueprint_b_b"] = 100;  // of a model that isn't in the game
    Profile().Resources["blueprint_c_c"] = 4;
    EXPECT_FALSE(CarUtils::GetGarageMarker());
    Profile().Resources["blueprint_c_c"] = 5;
    EXPECT_TRUE(CarUtils::GetGarageMarker());
    Tasks::StartFree(CarUtils::CheckBlueprintsForClaimCars({"blueprint_f_m", "nothing"}));
    EXPECT_EQ(claimed, "");
    Tasks::StartFree(CarUtils::CheckForClaimCars());
    EXPECT_EQ(claimed, "owl");
    Own("owl");
    EXPECT_FALSE(CarUtils::GetCanClaimCar("blueprint_c_c"));
    EXPECT_FALSE(CarUtils::GetGarageMarker());
    for (int held : {9, 10}) {
        Profile().Resources["blueprint_c_c"] = held;
        EXPECT_EQ(CarUtils::GetGarageMarker(), held == 10) << "a star";
        EXPECT_EQ(CarUtils::GetCanStarUpgrade("blueprint_c_c"), held == 10);
    }
    GlobalData::Configurations->Cars_dic.at("owl")->starsMax = 1;
    EXPECT_FALSE(CarUtils::GetGarageMarker()) << "the car has all that a server gives it";
}

TEST_F(CarRulesTest, AModelFromOutsideNeverNamesAnotherFile) {
    CarData car;
    car.Model = "../../profile";
    EXPECT_THROW(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, car), FormatError);
    car.Model = "fox";
    EXPECT_NE(VinylTextureUtils::GetVinylCacheUri(VinylTargetType::Glass, car).find("v_tex_glass_fox_"),
              std::string::npos);
}

TEST_F(CarRulesTest, SevenOfTenAutomaticRacesAreWon) {
    for (int round = 0; round < 20; ++round) {
        int wins = 0;
        for (int race = 0; race < 10; ++race) wins += CarUtils::GetAutoraceResult();
        EXPECT_EQ(wins, 7);
    }
}

TEST_F(CarRulesTest, DaysGoRoundFromResetToReset) {
    List<Ptr<TournamentConfig>> tournaments;
    for (int day : {1, 2, 3, 4, 4}) tournaments.push_back(New<TournamentConfig>(TournamentConfig{.day = day}));
    Profile().UtcOffset = TimeSpan::FromHours(-16);  // days begin at 21 o'clock UTC
    struct {
        DateTime now;
        int delta, day;
    } cases[] = {{DateTime(2021, 2, 10, 15), 0, 4},
                 {DateTime(2021, 2, 10, 15), 1, 1},  // seen from before the reset, too
                 {DateTime(2021, 2, 10, 22), 0, 1},
                 {DateTime(2021, 2, 11, 3), 0, 1},
                 {DateTime(2021, 2, 11, 3), 2, 3}};
    for (auto& [now, delta, day] : cases) {
        SetClock(now);
        auto current = GetTournamentsAtDeltaDay(tournaments, delta);
        ASSERT_EQ(current.size(), day == 4 ? 2u : 1u) << ToText(now);
        EXPECT_EQ(current[0]->day, day) << ToText(now);
    }
    List<Ptr<ChampionshipConfig>> always = {New<ChampionshipConfig>(), New<ChampionshipConfig>()};
    always[0]->day = 9;
    EXPECT_EQ(GetCurrentChampionships(always).size(), 2u);

    List<Ptr<ChallengeConfig>> challenges;
    for (const char* type : {"eight:2", "startstop:1"}) {
        challenges.push_back(New<ChallengeConfig>());
        challenges.back()->challengeType = type;
        challenges.back()->day = 1;
    }
    EXPECT_EQ(GetChallengesAtDeltaDay(challenges, 0)[0]->challengeType, "startstop:1");
}

TEST_F(CarRulesTest, TasksGrowWithTheGarage) {
    const TimeSlotsTasksConfig& parade = *GlobalData::Configurations->TimeSlotsTasks[0];
    EXPECT_EQ(GetSlots(parade).size(), 1u);
    TimeTasksConfig& task = *GlobalData::Configurations->TimeTasks[0];
    Own("elk");  // rated 1073, half of what pays most
    EXPECT_EQ(GetReward(task), 550);
    for (int i = 0; i < 20; ++i) {
        int need = GetComplexity(task);  // between the best car and twice the garage
        EXPECT_TRUE(need >= 1070 && need <= 2150 && need % 10 == 0) << need;
    }
    for (int i = 0; i < 6; ++i) Own("elk");
    EXPECT_EQ(GetSlots(parade).size(), 3u);
    for (int i = 0; i < 20; ++i) {
        int points = GetRatingWin(*GlobalData::Configurations->League[0]);
        EXPECT_TRUE(points >= 27 && points <= 33) << points;
    }
    ChallengeConfig challenge{.prize = {"silver:40", "crate_gold", "crate_magic"}};
    Profile().Resources["league_rating_points"] = 150;
    EXPECT_THAT(GetPrizes(challenge), ElementsAre(ResourceItem("silver", 40), ResourceItem("crate_gold_1", 1)));
}

TEST_F(CarRulesTest, EveryShippedCarAndRivalCanBeBuilt) {
    GlobalData::LoadConfigurations(true);
    for (auto& config : GlobalData::Configurations->Cars) {
        Ptr<CarData> car = CarUtils::GenerateCar(*config);
        EXPECT_GT(GetCog(car), 0) << config->id;
        EXPECT_GT(GetCogMax(*car), GetCog(car)) << config->id;
        for (int stars = car->Stars + 1; stars <= config->starsMax; ++stars) {
            int before = GetCog(car);
            car->Stars = stars;
            EXPECT_GT(GetCog(car, true), before) << config->id << " with " << stars << " stars";
        }
        EXPECT_EQ(ToShowcaseCarData(*config)->Model, config->id);
    }
    for (auto& bot : GlobalData::Configurations->Bots) EXPECT_GT(GetCog(ToCarData(*bot)), 0) << bot->id;
}
