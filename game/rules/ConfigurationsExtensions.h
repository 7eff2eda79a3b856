#pragma once

#include <string>

#include "engine/core/Math.h"
#include "game/data/Configurations.h"
#include "game/data/UserData.h"

// Look-ups in the current configuration. What has no record is none.
namespace Game::ConfigurationsExtensions {

// Constants. A missing key throws; where a reader has a default of its own, it gives it along.
std::string GetConstantConfiguration(const std::string& key);
int GetConstantInt(const std::string& key);  // throws for anything else than a whole number
int GetConstantInt(const std::string& key, int absent);
float GetConstantFloat(const std::string& key);              // 0 for what is no number
List<std::string> GetConstantArray(const std::string& key);  // split at commas, pieces as they stand
List<std::string> GetConstantIds(const std::string& key);    // the same without any blanks
List<float> GetConstantArrayFloat(const std::string& key);

Ptr<CarConfig> GetStockConfiguration(const CarData& car);
Ptr<CarClassConfig> GetClassConfiguration(const CarConfig& car);
Ptr<CarClassConfig> GetClassConfiguration(const CarData& car);
Ptr<BotConfig> GetBotConfiguration(const CarData& car);
Ptr<ExternalPartConfig> GetConfiguration(const ExternalPartData& part);
Ptr<ResourceConfig> GetConfiguration(const ResourceItem& item);
Ptr<VinylConfig> GetConfiguration(const VinylItem& vinyl);
Ptr<CarConfig> GetCarOfBlueprint(const std::string& id);  // also one that isn't sold
Ptr<LeagueCratesConfig> GetCrate(const std::string& id);
Ptr<BankConfig> GetBankItem(const std::string& id);
Ptr<BoosterConfig> GetBooster(const std::string& id);
Ptr<ResourceRechargeConfig> GetRecharge(const std::string& resource);
Ptr<BotConfig> GetBot(const std::string& id);
Ptr<PaintConfig> GetPaint(const std::string& id);
Ptr<StanceConfig> GetStance(const std::string& model, const std::string& id);
Ptr<CarUpgradeCardsConfig> GetCard(const std::string& type, const std::string& brand, const std::string& rarity);
Ptr<QuestsConfig> GetQuest(int id);
Ptr<BrandsConfig> GetBrand(const std::string& id);
Ptr<CarUpgradeComboConfig> GetComboConfig(const std::string& model, int stars);
Ptr<RaceModeConfig> GetRaceMode(const std::string& kind);
List<std::string> GetDriverAvatars();  // names of the faces
Ptr<CarConfig> GetFirstCarConfig(const List<Ptr<CarConfig>>& cars);

Color GetStageColor(int id);  // of an upgrade stage, from 1
Color ToColor(const PaintConfig& paint);
Color GetColor(const PaintConfig& paint);
Color GetSpecColor(const PaintConfig& paint);
List<PaintType> GetAllBodyPaintTypes(const PaintConfig& paint);                         // the finishes that it comes in
std::string GetAmount(int amount);                                                      // "24000", "1 234 567"
std::string GetColorAmount(const ResourceConfig& resource, const std::string& amount);  // rich text
std::string GetColorAmount(const ResourceConfig& resource, int amount);

// The last level reached with that experience, none below the first.
template <class T>
Ptr<T> GetConfiguration(const List<Ptr<T>>& levels, int experience) {
    Ptr<T> current;
    for (const Ptr<T>& level : levels)
        if (level->minExp <= experience) current = level;
    return current;
}
// The first level not yet reached; at the end the current one.
template <class T>
Ptr<T> GetNextConfiguration(const List<Ptr<T>>& levels, int experience) {
    for (const Ptr<T>& level : levels)
        if (level->minExp > experience) return level;
    return GetConfiguration(levels, experience);
}

Ptr<PlayerLevelConfig> GetLevelCurrent(ProfileData& profile);
Ptr<PlayerLevelConfig> GetLevelCurrent(const UserData& user);
Ptr<PlayerLevelConfig> GetLevelCurrent(const UserData& user, int experience);
Ptr<CarLevelConfig> GetLevelCurrent(const CarData& car);
// Cars don't rise above the player's own level.
Ptr<CarLevelConfig> GetLevelMax(const CarData& car);
Ptr<CarLevelConfig> GetLevelNext(const CarData& car);

}  // namespace Game::ConfigurationsExtensions
