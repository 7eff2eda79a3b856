#include "game/rules/BoostersUtils.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game::BoostersUtils {

static List<Ptr<BoosterData>>& Owned() { return Profile().Boosters; }
static Ptr<BoosterData> Find(const std::string& id) {
    return First(Owned(), [&](auto& entry) { return entry.Id == id; });
}

bool CheckActiveBooster(const std::string& id) {
    Ptr<BoosterData> booster = Find(id);
    auto config = ConfigurationsExtensions::GetBooster(id);
    if (!booster || !config) return false;

    DateTime now = GameDateTime::UtcNow();
    if (booster->Started + TimeSpan::FromSeconds(config->duration) < now) {
        DeleteBooster(booster);
        return false;
    }
    if (config->valueToDay <= 0) return true;
    if (booster->LastUpdate < GameDateTime::GetLastDayResetTime()) {
        booster->UsedInDay = 0;
        booster->LastUpdate = now;
        SaveGame();
    }
    return booster->UsedInDay < config->valueToDay;
}

void DeleteBooster(const Ptr<BoosterData>& booster) {
    if (!booster) return;
    std::erase(Owned(), booster);
    SaveGame();
}
void DeleteBooster(const std::string& id) { DeleteBooster(Find(id)); }

}  // namespace Game::BoostersUtils
