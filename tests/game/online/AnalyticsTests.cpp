#include <gmock/gmock.h>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/AnalyticsManager.h"
#include "game/online/OutsideServices.h"

using namespace Game;
using enum LogAppEventType;

namespace {

class Listener : public Analytics {
public:
    using Analytics::Analytics;
    std::string told;
    void Tell(const std::string& event, const std::map<std::string, std::string>& values) override {
        told += event;
        for (auto& [name, value] : values) told += " " + name + "=" + value;
        told += "\n";
    }
};

class Statistics : public testing::Test {
protected:
    Statistics() {
        GlobalData::Configurations = Configurations::Load(R"({"Constants": [{"id": "statisticPrefix", "value": "FLW"}],
            "Levels": [{"index": 1, "minExp": 0}, {"index": 2, "minExp": 20}, {"index": 3, "minExp": 42}]})");
        OutsideServices::Statistics = {first, second, third};
        Scenes::Add("Base");
        SceneObject& object = SceneObject::Make("Analytics");
        object.Add<AnalyticsManager>();
        object.Add<TrackingManager>();
    }
    ~Statistics() override {
        Loop::Reset();
        OutsideServices::Statistics = before;
        GlobalData::Configurations = nullptr;
    }
    std::string Told() { return std::exchange(first->told, ""); }

    List<Ptr<Analytics>> before = OutsideServices::Statistics;
    Ptr<Listener> first = New<Listener>("AppsFlyer"), second = New<Listener>("DevToDev"),
                  third = New<Listener>("Facebook");
};

}  // namespace

TEST_F(Statistics, EveryEventHasItsName) {
    const struct {
        LogAppEventType type;
        LogAppParameters parameters;
        const char* name;
    } cases[] = {
        {NewSave, {}, "FLW_new_save\n"},
        {ClaimCar, {{"number", "03"}, {"model", "aurelle_wren"}}, "FLW_claim_car_03\n"},
        {ClaimCarModel, {{"number", "03"}, {"model", "aurelle_wren"}}, "FLW_claim_model_aurelle_wren\n"},
        {CrateOpen, {{"type", "_from_market_crate_1"}}, "FLW_crate__from_market_crate_1\n"},
        {RaceStart, {}, "FLW_race_\n"},
        {PvpStart, {{"pvp_params", "DragRacers_for_gold"}}, "FLW_pvp_DragRacers_for_gold\n"},
        {MarketBuy, {{"market_and_resource", "ads_pack"}}, "FLW_market_ads_pack_done_buy\n"},
        {TestEvent, {}, "FLW_api_test\n"},
    };
    for (auto& one : cases) {
        EventManager::DispatchEvent(LogAppBasicEvent(one.type, one.parameters));
        EXPECT_EQ(Told(), one.name);
    }
    EXPECT_EQ(first->told, "");
    EXPECT_EQ(second->told, third->told);
    GlobalData::Configurations = Configurations::Load("{}");
    EventManager::DispatchEvent(LogAppBasicEvent(TestEvent));
    EXPECT_EQ(Told(), "NA_api_test\n");
}

TEST_F(Statistics, EachServiceCallsAPurchaseByItsOwnName) {
    EventManager::DispatchEvent(LogAppPurchaseEvent(4.99f, "EUR", {{"packagename", "pack"}, {"id", "one"}}));
    EXPECT_EQ(first->told, "af_purchase af_currency=EUR af_quantity=pack af_revenue=4.99\n");
    EXPECT_EQ(second->told, "purchase currency=EUR quantity=pack revenue=4.99\n");
    EXPECT_THAT(third->told, testing::HasSubstr("id=one packagename=pack"));
}

TEST_F(Statistics, SeveralLevelsAtOnceAreToldOnce) {
    EventManager::DispatchEvent(ProfileResourcesChangedEvent(ResourceIdConstants::EXPERIENCE, 5, 50));
    EXPECT_EQ(Told(), "FLW_levelup_3\n");
    EventManager::DispatchEvent(ProfileResourcesChangedEvent(ResourceIdConstants::EXPERIENCE, 50, 60));
    EventManager::DispatchEvent(ProfileResourcesChangedEvent(ResourceIdConstants::EXPERIENCE, 60, 5));
    EventManager::DispatchEvent(ProfileResourcesChangedEvent("silver", 5, 50));
    EventManager::DispatchEvent(AdsCallbackEvent(AdsCallbackEventType::Skip, AdsType::RewardedVideo));
    EventManager::DispatchEvent(AdsCallbackEvent(AdsCallbackEventType::Complete, AdsType::Interstitial));
    EXPECT_EQ(Told(), "");
    EventManager::DispatchEvent(AdsCallbackEvent(AdsCallbackEventType::Complete, AdsType::RewardedVideo));
    EXPECT_EQ(Told(), "FLW_show_rewarded_video\n");
}
