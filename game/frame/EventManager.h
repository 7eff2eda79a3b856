#pragma once

#include <any>
#include <string>

#include "engine/core/Events.h"

namespace Game {

// The process-wide event bus.
class EventManager : public Engine::EventDispatcher {
public:
    static EventManager& Instance();
    // Components call Listen, others hold a Listening: both end by themselves. These don't.
    static void AddEventListener(const std::string& name, const Engine::EventHandler& listener) {
        Instance().AddListener(name, listener);
    }
    static void RemoveEventListener(const std::string& name, const Engine::EventHandler& listener) {
        Instance().RemoveListener(name, listener);
    }
    static void DispatchEvent(const Engine::Event& event) { Instance().Dispatch(event); }
    static void DispatchEvent(const std::string& name) { Instance().Dispatch(name); }
};

// An event with one value: std::any_cast<ResourceItem>(event.Data).
class EventWithData : public Engine::Event {
public:
    EventWithData(std::string type, std::any data) : Event(std::move(type)), Data(std::move(data)) {}
    std::any Data;
};

// Names of the events that carry nothing.
namespace EventTypeConstants {
inline constexpr const char* QUESTS_UPDATED = "QUESTS_UPDATED";
inline constexpr const char* ACHIEVEMENT_UPDATED = "ACHIEVEMENT_UPDATED";
inline constexpr const char* MARKET_REFRESHED = "MARKET_REFRESHED";
inline constexpr const char* BOOSTER_REFRESHED = "BOOSTER_REFRESHED";
inline constexpr const char* LOCALIZATION_CHANGED = "LOCALIZATION_CHANGED";
inline constexpr const char* ACHIEVEMENTS_UPDATED = "ACHIEVEMENTS_UPDATED";
inline constexpr const char* AVATAR_CHANGED = "AVATAR_CHANGED";
inline constexpr const char* NICKNAME_CHANGED = "NICKNAME_CHANGED";
inline constexpr const char* BOT_CAR_DAMAGE = "BOT_CAR_DAMAGE";
inline constexpr const char* NEW_DAY_STARTED = "NEW_DAY_STARTED";
inline constexpr const char* CAR_TECH_UPDATED = "CAR_TECH_UPDATED";
inline constexpr const char* CAR_RANK_UPDATED = "CAR_RANK_UPDATED";
inline constexpr const char* DEBUG_MODE_CHANGED = "DEBUG_MODE_CHANGED";
inline constexpr const char* TUTORIAL_OPEN_CRATE = "TUTORIAL_OPEN_CRATE";
inline constexpr const char* TUTORIAL_START_CAREER_RACE = "TUTORIAL_START_CAREER_RACE";
inline constexpr const char* TUTORIAL_START_CROWD_RACE = "TUTORIAL_START_CROWD_RACE";
inline constexpr const char* MAP_KEEP_TAB_OPEN = "MAP_KEEP_TAB_OPEN";
inline constexpr const char* NAVIGATION_PANEL_CARS = "NAVIGATION_PANEL_CARS";
inline constexpr const char* NAVIGATION_PANEL_MISSIONS = "NAVIGATION_PANEL_MISSIONS";
inline constexpr const char* NAVIGATION_PANEL_RACES_HAPPENED = "NAVIGATION_PANEL_RACES";
inline constexpr const char* NAVIGATION_PANEL_RACES_NEED = "NAVIGATION_PANEL_RACES_NEED";
inline constexpr const char* NAVIGATION_PANEL_CLOSE_CURRENT = "NAVIGATION_PANEL_CLOSE_CURRENT";
inline constexpr const char* NAVIGATION_PANEL_CLAN_WORKSHOP = "NAVIGATION_PANEL_CLAN_WORKSHOP";
inline constexpr const char* NAVIGATION_PANEL_CLAN_TREASURY = "NAVIGATION_PANEL_CLAN_TREASURY";
inline constexpr const char* NAVIGATION_PANEL_CLAN = "NAVIGATION_PANEL_CLAN";
inline constexpr const char* NAVIGATION_PANEL_CLAN_RAID = "NAVIGATION_PANEL_CLAN_RAID";
inline constexpr const char* NAVIGATION_PANEL_ACHIEVEMENTS = "NAVIGATION_PANEL_ACHIEVEMENTS";
inline constexpr const char* NAVIGATION_PANEL_EVENTS_HAPPENED = "NAVIGATION_PANEL_EVENTS_HAPPENED";
inline constexpr const char* ACTIVE_CAR_MODEL_CHANGED = "ACTIVE_CAR_MODEL_CHANGED";
inline constexpr const char* ACTIVE_RACE_MODE_CHANGED = "ACTIVE_RACE_MODE_CHANGED";
inline constexpr const char* SAVE_GAME = "SAVE_GAME";
inline constexpr const char* REFRESH_DISABLE = "REFRESH_DISABLE";
inline constexpr const char* REFRESH_ENABLE = "REFRESH_ENABLE";
inline constexpr const char* RACE_BOOKED = "RACE_BOOKED";
inline constexpr const char* RACE_UI_SHOW = "RACE_UI_SHOW";
inline constexpr const char* START_LIGHTS_GO = "START_LIGHTS_GO";
inline constexpr const char* START_LIGHTS_FALSE_START = "START_LIGHTS_FALSE_START";
inline constexpr const char* RESET_INPUT = "RELOAD_INPUT";
inline constexpr const char* DRIFT_LEFT = "DRIFT_LEFT";
inline constexpr const char* DRIFT_RIGHT = "DRIFT_RIGHT";
inline constexpr const char* DRIFT_FINISHED = "DRIFT_FINISHED";
inline constexpr const char* NITRO_ACTIVATE_ATTEMPT = "NITRO_ACTIVATE_ATTEMPT";
inline constexpr const char* NITRO_ACTIVATE_BARRIER = "NITRO_ACTIVATE_BARRIER";
inline constexpr const char* NITRO_ACTIVATE_SUPER_BARRIER = "NITRO_ACTIVATE_SUPER_BARRIER";
inline constexpr const char* GEAR_CHANGE_SOUND = "GEAR_CHANGE_SOUND";
inline constexpr const char* RACE_SPONSORED_MISSIONS_UPDATE = "RACE_SPONSORED_MISSIONS_UPDATE";
inline constexpr const char* LEAGUE_RATING_UPDATED = "LEAGUE_RATING_UPDATED";
inline constexpr const char* PLAYER_EXP_UPDATED = "PLAYER_EXP_UPDATED";
inline constexpr const char* SILVER_UPDATED = "SILVER_UPDATED";
inline constexpr const char* GOLD_UPDATED = "GOLD_UPDATED";
inline constexpr const char* LEAGUE_CRATE_CHANGE_STATUS = "LEAGUE_CRATE_CHANGE_STATUS";
inline constexpr const char* LEAGUE_CRATES_UPDATED = "LEAGUE_CRATES_UPDATED";
inline constexpr const char* LEAGUE_CRATE_STATIC_SLOT_UPDATE = "LEAGUE_CRATE_STATIC_SLOT_UPDATE";
inline constexpr const char* CLOSE_ALL_DIALOGS = "CLOSE_ALL_DIALOGS";
inline constexpr const char* SPECIAL_OFFER_UPDATED = "SPECIAL_OFFER_UPDATED";
inline constexpr const char* START_PVP = "START_PVP";
inline constexpr const char* SOCIAL_ACCOUNT_CHANGED = "SOCIAL_ACCOUNT_AUTHENTICATED";
inline constexpr const char* UPDATE_SEASON_OR_CHAMPIONSHIP = "UPDATE_SEASON_OR_CHAMPIONSHIP";
inline constexpr const char* UPDATE_CARD_PART_UPGRADE_PRICE = "UPDATE_CARD_PART_UPGRADE_PRICE";
inline constexpr const char* UPDATE_CAR_STARS_UPGRADE_PRICE = "UPDATE_CAR_STARS_UPGRADE_PRICE";
}  // namespace EventTypeConstants

inline void SaveGame() { EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME); }

}  // namespace Game
