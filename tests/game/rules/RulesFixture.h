#pragma once

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

// A small game: three cars, a few cards and resources. The clock stands at noon of a Wednesday, 6 January 2021; days
// begin at 5, the player is two hours ahead of UTC. Season 41 (of two weeks) began on 27 December.
using namespace Game;

class RulesTest : public testing::Test {
protected:
    static constexpr const char* Text = R"json({
        "Constants": [
            {"id": "dayStartHour", "value": "5"}, {"id": "market_lc_refresh_time", "value": "8"},
            {"id": "season_start_time", "value": "0"}, {"id": "season_duration_weeks", "value": "2"},
            {"id": "league_points_null_lower", "value": "1000"}, {"id": "quest_add_interval_h", "value": "4"},
            {"id": "quest_counter_max", "value": "3"}, {"id": "pack_3_timer", "value": "3600"},
            {"id": "pack_4_timer", "value": "7200"}, {"id": "pack_5_timer", "value": "7200"},
            {"id": "skillLevelMax", "value": "11"}, {"id": "autorace_chances", "value": "7,10"},
            {"id": "glassAlphaDefault", "value": "0.5"}, {"id": "timeTasksAllCarsMaxCog", "value": "2146"},
            {"id": "race_unlockLevel", "value": "1"}, {"id": "donut_unlockLevel", "value": "9"},
            {"id": "startstop_unlockLevel", "value": "4"}, {"id": "ghostrun_unlockCups", "value": "500"},
            {"id": "morning", "value": "9"}, {"id": "evening", "value": "21"},
            {"id": "free_daily_crate_time", "value": "8"}, {"id": "sponsoredRewardPerHour", "value": "1.5"},
            {"id": "newCarsFromCratesPerDay", "value": "4"}],
        "Cars": [
            {"id": "fox", "carClass": "a", "active": 1, "blueprintId": "blueprint_f_m", "starsDefault": 1, "starsMax": 3,
             "enginePower": [100, 200], "nitroPower": [50, 100], "mass": [1200, 1000], "traction": [1.0, 2.0],
             "gearbox": [5000, 3000], "control": [1, 3], "maxSpeed": [200, 300], "nitroTimeMax": [4, 6],
             "nitroGeneration": [1, 2], "collision": [1, 2],
             "power": [100, 200, 105, 1001], "gearboxTime": [5000, 3000, 100, 1000], "grip": [1, 2, 100, 1000],
             "weight": [1200, 1000, 100, 1000], "maxNitroPower": [50, 100, 100, 1000],
             "blueprintsPerStar": [5, 10, 30], "skillsMultPerStar": [0, 10, 20], "costOfStar": ["silver:500", "silver:900"], "baseStyle": 7,
             "wheels": ["rim_001", "Red", "Blue", "sport", "0.5"], "bodyPaints": ["Red", "Blue", "White"],
             "paints": ["body:Red(Matted)", "glass:Blue", "rim:Gold", "lights:Red", "nothing"]},
            {"id": "owl", "carClass": "b", "active": 1, "blueprintId": "blueprint_c_c", "starsDefault": 1, "starsMax": 3,
             "blueprintsPerStar": [5, 10, 30], "skillsMultPerStar": [0, 0, 0], "costOfStar": ["silver:500", "silver:900"],
             "wheels": ["rim_001", "Red", "Blue", "none", "0.5"]},
            {"id": "elk", "carClass": "b", "active": 0, "blueprintId": "blueprint_b_b", "blueprintsPerStar": [5, 10]}],
        "CarClasses": [{"id": "a"}, {"id": "b"}],
        "CarUpgradeCards": [
            {"id": "piston", "brand": "Volt", "rarity": "common", "cardsPerLevel": [2, 40], "multPerLevel": [1, 2, 9], "power": 30, "grip": 10},
            {"id": "valve", "brand": "Volt", "rarity": "rare", "cardsPerLevel": [2, 4], "multPerLevel": [1, 2], "power": 20, "control": 50},
            {"id": "rotor", "brand": "Kern", "rarity": "epic", "cardsPerLevel": [1, 4], "multPerLevel": [1, 2], "power": 10}],
        "CarUpgradeCardsCombo": [
            {"model": "fox", "stars": 1, "effect": 50, "parameters": ["enginePower"], "combo": [" Volt:2"]},
            {"model": "fox", "stars": 1, "effect": 90, "parameters": ["enginePower", "traction"], "combo": []}],
        "CarLevels": [{"index": 1, "minExp": 0}, {"index": 2, "minExp": 10}, {"index": 3, "minExp": 30}],
        "Stance": [{"modelId": "fox", "id": "low", "tyre": "tyre_002"}, {"modelId": "fox", "id": "sport", "tyre": "tyre_001"}],
        "Resources": [
            {"id": "silver", "type": "currency", "rarity": "common", "price": "gold:1"}, {"id": "gold", "type": "currency", "rarity": "rare", "price": "gold:1"},
            {"id": "xp", "type": "experience", "price": "gold:1"}, {"id": "league_rating_points", "type": "experience"},
            {"id": "tournament_points", "type": "experience"}, {"id": "fuel", "type": "rechargeable"}, {"id": "testdrive_ticket", "type": "rechargeable"},
            {"id": "blueprint_f_m", "type": "blueprint", "rarity": "common", "price": "silver:20"},
            {"id": "blueprint_c_c", "type": "blueprint", "rarity": "rare", "price": "silver:50"},
            {"id": "blueprint_b_b", "type": "blueprint", "rarity": "epic", "price": "gold:5"},
            {"id": "piston", "type": "ucard", "rarity": "common", "price": "silver:10"},
            {"id": "valve", "type": "ucard", "rarity": "rare", "price": "silver:30"},
            {"id": "rotor", "type": "ucard", "rarity": "epic", "price": "gold:3"},
            {"id": "card_blueprint_common", "type": "card", "price": "silver:100"}, {"id": "card_blueprint_epic", "type": "card", "price": "silver:100"},
            {"id": "card_unheard_of", "type": "card", "price": "silver:100"},
            {"id": "booster_silver", "type": "booster", "price": "gold:10"}, {"id": "booster_crate_time", "type": "booster", "price": "gold:10"},
            {"id": "booster_crate_cards", "type": "booster", "price": "gold:10"},
            {"id": "crate_silver", "type": "crate", "price": "gold:8"}, {"id": "crate_gold", "type": "crate", "price": "gold:8"},
            {"id": "crate_magic", "type": "crate", "price": "gold:8"}, {"id": "crate_crown", "type": "crate", "price": "gold:8"},
            {"id": "crate_giant", "type": "crate", "price": "gold:8"}, {"id": "crate_market1", "type": "crate", "price": "gold:8"},
            {"id": "crate_market2", "type": "crate", "price": "gold:8"}, {"id": "crate_market3", "type": "crate", "price": "gold:8"}],
        "Boosters": [{"id": "booster_silver", "duration": 100, "valueToDay": 2}],
        "LeagueCrates": [{"id": "crate_market1_0", "type": "market1", "leagueIndex": 0}, {"id": "crate_gold_1", "type": "gold", "leagueIndex": 1},
            {"id": "crate_daily_0", "type": "daily", "leagueIndex": 0}],
        "League": [{"index": 0, "ratingMin": 0, "ratingWin": 30}, {"index": 1, "ratingMin": 100}, {"index": 2, "ratingMin": 2000}, {"index": 3, "ratingMin": 3000}],
        "Levels": [{"index": 1, "minExp": 0}, {"index": 2, "minExp": 100, "reward": ["silver:1"]}, {"index": 3, "minExp": 200, "reward": ["silver:2", "gold:3"]},
                   {"index": 4, "minExp": 300, "reward": ["silver:4"]}],
        "Quests": [
            {"id": 1, "action": "collect", "subject": "ucard:common"}, {"id": 2, "action": "collect", "subject": "ucard:Volt"},
            {"id": 3, "action": "drift", "subject": "car:a"}, {"id": 4, "action": "drift", "subject": "car:common"}, {"id": 5, "action": "collect", "subject": "silver"}],
        "Achievements": [{"id": "win_total"}, {"id": "loose_total"}, {"id": "total_races"}, {"id": "xp_level"}],
        "LuckyCars": [{"car": "first"}, {"car": "second"}, {"car": "third"}],
        "Codes": [{"id": 1, "code": 77, "prize": ["silver:5"], "expireDate": "06-01-2021"}, {"id": 2, "code": 78, "prize": ["silver:5"], "expireDate": "07-01-2021"}],
        "TimeSlotsTasks": [{"id": "parade", "slotsPercent": 30, "maxSlots": 5}],
        "TimeTasks": [{"resource": "silver", "min": 100, "max": 1000, "coefMin": 0.5, "coefMax": 2}],
        "Avatars": [{"name": "KZ", "group": "flag"}],
        "CarRacingRewards": [{"index": 1, "racingPointsMin": 0}, {"index": 2, "racingPointsMin": 10}, {"index": 3, "racingPointsMin": 30}],
        "ResourcesRecharge": [
            {"resource": "fuel", "regen": 60, "maxAmount": 10}, {"resource": "testdrive_ticket", "restore": ["evening", "morning"], "maxAmount": 3},
            {"resource": "arena_ticket", "cooldown": 50, "maxAmount": 2}]
    })json";

    RulesTest() {
        Loop::Reset();
        Random::Seed(7);
        GlobalData::Configurations = Configurations::Load(Text);
        GlobalData::UserProfile = New<UserData>();
        SetClock(DateTime(2021, 1, 6, 10));
        Profile().UtcOffset = TimeSpan::FromHours(2);
        Profile().Created = DateTime(2021, 1, 1, 3);
        for (const char* name :
             {EventTypeConstants::SAVE_GAME, EventTypeConstants::QUESTS_UPDATED,
              EventTypeConstants::ACHIEVEMENT_UPDATED, EventTypeConstants::NEW_DAY_STARTED,
              EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP, EventTypeConstants::MARKET_REFRESHED}) {
            EventManager::AddEventListener(name, {this, &RulesTest::Hear});
            names.push_back(name);
        }
        Log::SetPrinting(false);
    }
    ~RulesTest() override {
        for (const std::string& name : names) EventManager::RemoveEventListener(name, {this, &RulesTest::Hear});
        Loop::Reset();
        Log::SetPrinting(true);
        Dialogs = {};
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }

    static int Held(const std::string& id) { return UserProfileExtensions::GetResource(User(), id); }
    static CarData& Own(const char* model, int stars = 1) {
        auto car = New<CarData>();
        car->Model = model;
        car->Stars = stars;
        car->IsActive = true;
        User().Cars.push_back(car);
        return *car;
    }

    static void SetClock(DateTime utc) { GameDateTime::Initialize(utc); }
    static void Pass(double seconds) { SetClock(GameDateTime::UtcNow() + TimeSpan::FromSeconds(seconds)); }

    void Hear(const Event& event) { heard.push_back(event.Type()); }
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

private:
    std::vector<std::string> heard, names;
};
