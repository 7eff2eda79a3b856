#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Events.h"
#include "engine/core/Type.h"
#include "game/Game.h"

// What the analytics are told. Nobody needs to listen.
namespace Game {

enum class LogAppEventType {
    NewSave,
    CreateAccount,
    RunApp,
    ClaimCar,       // "number": cars owned, two digits
    ClaimCarModel,  // "model"
    LevelUp,        // "level"
    TutorialComplete,
    CrateOpen,  // "type"
    DailyTaskReward,
    BankItemPurchase,         // "id"
    ClaimPathToGlory,         // "rating"
    RaceStart,                // "name"
    RaceTournamentStart,      // "name"
    RaceTournamentSlotStart,  // "tournament_slot"
    PvpStart,                 // "pvp_params"
    ShowRewardedVideo,
    MarketOpen,
    MarketConfirmation,  // "market_and_resource", like the next two
    MarketTryToBuy,
    MarketBuy,
    TestEvent
};
ENUM(LogAppEventType)

using LogAppParameters = std::map<std::string, std::string>;

class LogAppBasicEvent : public Event {
public:
    static constexpr const char* ID = "LogApp";
    explicit LogAppBasicEvent(Game::LogAppEventType type, LogAppParameters parameters = {})
        : Event(ID), LogAppEventType(type), Parameters(std::move(parameters)) {}
    Game::LogAppEventType LogAppEventType;
    LogAppParameters Parameters;
};

class LogAppErrorEvent : public Event {
public:
    static constexpr const char* ID = "LogAppError";
    explicit LogAppErrorEvent(LogAppParameters parameters = {}) : Event(ID), Parameters(std::move(parameters)) {}
    LogAppParameters Parameters;  // "Message", "TechInfo"
};

// After a completed purchase in the store.
class LogAppPurchaseEvent : public Event {
public:
    static constexpr const char* ID = "FBLogPurchase";
    LogAppPurchaseEvent(float price, std::string currency, LogAppParameters parameters)
        : Event(ID), PriceAmoun(price), Currency(std::move(currency)), Parameters(std::move(parameters)) {}
    float PriceAmoun;
    std::string Currency;  // ISO code
    LogAppParameters Parameters;
};

}  // namespace Game
