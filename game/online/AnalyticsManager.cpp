#include "game/online/AnalyticsManager.h"

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/online/OutsideServices.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(AnalyticsManager)
FIELDS(TrackingManager)

namespace {

// {0}: the prefix, {1}: the value of the key.
struct EventPattern {
    const char* pattern;
    const char* key = "";
};
constexpr EventPattern Names[] = {
    {"{0}_new_save"},
    {"{0}_complete_registration"},
    {"{0}_login"},
    {"{0}_claim_car_{1}", "number"},
    {"{0}_claim_model_{1}", "model"},
    {"{0}_levelup_{1}", "level"},
    {"{0}_tutorial_complete"},
    {"{0}_crate_{1}", "type"},
    {"{0}_daily_task_reward"},
    {"{0}_bankitem_{1}", "id"},
    {"{0}_claimPathToGlory_{1}", "rating"},
    {"{0}_race_{1}", "name"},
    {"{0}_race_tournament_{1}", "name"},
    {"{0}_tournament_slot_{1}", "tournament_slot"},
    {"{0}_pvp_{1}", "pvp_params"},
    {"{0}_show_rewarded_video"},
    {"{0}_market_opening"},
    {"{0}_market_{1}_confirmation", "market_and_resource"},
    {"{0}_market_{1}_try_to_buy", "market_and_resource"},
    {"{0}_market_{1}_done_buy", "market_and_resource"},
    {"{0}_api_test"},
};

// What each service calls a purchase and its values.
struct Purchase {
    const char *event, *currency, *revenue, *quantity;
    bool isWhole = false;  // it also takes where in the shop that was, and which offer
};
Purchase PurchaseOf(const std::string& service) {
    if (service == "DevToDev") return {"purchase", "currency", "revenue", "quantity"};
    if (service == "Facebook")
        return {"FacebookInAppEvents.PURCHASE", "af_currency", "af_revenue", "af_quantity", true};
    return {"af_purchase", "af_currency", "af_revenue", "af_quantity"};
}

}  // namespace

std::string AnalyticsManager::EventName(const LogAppBasicEvent& event) {
    const EventPattern& name = Names[static_cast<int>(event.LogAppEventType)];
    const auto& constants = GlobalData::Configurations->Constants_dic;
    auto prefix = constants.find("statisticPrefix");
    return Format(name.pattern, prefix == constants.end() ? "NA" : prefix->second,
                  Extensions::Find(event.Parameters, std::string(name.key)));
}

void AnalyticsManager::OnEnabled() {
    Listen(EventManager::Instance(), LogAppBasicEvent::ID, &AnalyticsManager::OnLogApp);
    Listen(EventManager::Instance(), LogAppPurchaseEvent::ID, &AnalyticsManager::OnPurchase);
}

void AnalyticsManager::Activate() {
    OutsideServices::Social->Activate();
    for (auto& service : OutsideServices::Statistics)
        Console::Info(Format("<color=#EEEEEE>[{0}]</color> IsInitialized: {1}", service->name,
                             service->Activate() ? "True" : "False"),
                      ConsoleChannelType::Integration);
}

void AnalyticsManager::OnLogApp(const LogAppBasicEvent& event) {
    if (!GlobalData::Configurations) return;
    std::string name = EventName(event);
    for (auto& service : OutsideServices::Statistics) service->Tell(name, {});
}

void AnalyticsManager::OnPurchase(const LogAppPurchaseEvent& event) {
    for (auto& service : OutsideServices::Statistics) {
        Purchase names = PurchaseOf(service->name);
        LogAppParameters told = names.isWhole ? event.Parameters : LogAppParameters();
        told[names.currency] = event.Currency;
        told[names.revenue] = ToText(Borrow(event.PriceAmoun));
        told[names.quantity] = Extensions::Find(event.Parameters, std::string("packagename"));
        service->Tell(names.event, told);
    }
}

// ------------------------------------------------------------------------------------------------------------ tracking

static std::string Heard(const Event& event) { return "<color=#EEEEEE>[Tracking]</color> Event: " + event.Type(); }

void TrackingManager::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &TrackingManager::OnResourceChanged);
    Listen(EventManager::Instance(), ClaimCarEvent::ID, &TrackingManager::OnClaimCar);
    Listen(EventManager::Instance(), AdsCallbackEvent::ID, &TrackingManager::OnAdsCallback);
}

void TrackingManager::OnResourceChanged(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId != ResourceIdConstants::EXPERIENCE) return;
    const auto& levels = GlobalData::Configurations->Levels;
    auto before = ConfigurationsExtensions::GetConfiguration(levels, event.Previous);
    auto now = ConfigurationsExtensions::GetConfiguration(levels, event.Current);
    if (!now || (before && now->index <= before->index)) return;
    Console::Info(Heard(event), ConsoleChannelType::Integration);
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::LevelUp, {{"level", std::to_string(now->index)}}));
}

void TrackingManager::OnClaimCar(const ClaimCarEvent& event) {
    Console::Log(Heard(event), ConsoleChannelType::Integration);
    const LogAppParameters told{{"number", Format("{0:00}", User().Cars.Count())}, {"model", event.CarData->Model}};
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::ClaimCar, told));
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::ClaimCarModel, told));
}

void TrackingManager::OnAdsCallback(const AdsCallbackEvent& event) {
    if (event.AdsType != AdsType::RewardedVideo || event.AdsCallbackEventType != AdsCallbackEventType::Complete) return;
    Console::Log(Heard(event), ConsoleChannelType::Integration);
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::ShowRewardedVideo));
}

}  // namespace Game
