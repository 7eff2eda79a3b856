#include "game/rules/ContractRules.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarTasks.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::ContractRules {

namespace {

constexpr double SecondsPerHour = 3600;

DateTime EndOf(const ContractsConfig& config, const ContractData& contract) {
    return contract.StartedTime + TimeSpan::FromSeconds(config.durationTime);
}

}  // namespace

Ptr<ContractData> GetRunning(const ContractsConfig& config) {
    return First(Profile().Contracts, [&](auto& contract) { return contract.contractId == config.id; });
}

ResourceItem GetLoot(const ContractsConfig& config) { return ConfigurationsUtils::ParseResource(config.lootPerHour); }

int GetRate(const ContractsConfig& config, const List<std::string>& cars) {
    return CarTasks::GetCogSum(cars) * GetLoot(config).Amount;
}

int GetIncome(const ContractsConfig& config, const ContractData& contract) {
    DateTime until = std::min(GameDateTime::UtcNow(), EndOf(config, contract));
    double seconds = std::max(0.0, (until - contract.LastUpdateTime).TotalSeconds());
    return contract.sum + static_cast<int>(seconds * GetRate(config, contract.carIds) / SecondsPerHour);
}

TimeSpan GetTimeLeft(const ContractsConfig& config, const ContractData& contract) {
    return EndOf(config, contract) - GameDateTime::UtcNow();
}

List<std::string> GetCarsElsewhere(const ContractsConfig& config) {
    List<std::string> cars;
    for (const auto& contract : Profile().Contracts)
        if (contract->contractId != config.id)
            cars.insert(cars.end(), contract->carIds.begin(), contract->carIds.end());
    return cars;
}

void Start(const ContractsConfig& config, const List<std::string>& cars) {
    if (cars.empty() || GetRunning(config)) return;
    DateTime now = GameDateTime::UtcNow();
    Profile().Contracts.push_back(New<ContractData>(
        ContractData{.contractId = config.id, .StartedTime = now, .LastUpdateTime = now, .carIds = cars}));
    UserProfileExtensions::UpdateAchievementsDeltaProgress(Profile(), MissionsIdsConstants::START_CONTRACT, 1);
    SaveGame();
}

void ChangeCars(const ContractsConfig& config, ContractData& contract, const List<std::string>& cars) {
    contract.sum = GetIncome(config, contract);
    contract.LastUpdateTime = std::min(GameDateTime::UtcNow(), EndOf(config, contract));
    contract.carIds = cars;
    SaveGame();
}

ResourceItem Take(const ContractsConfig& config) {
    auto contract = GetRunning(config);
    if (!contract || GetTimeLeft(config, *contract) > TimeSpan()) return {};
    ResourceItem income(GetLoot(config).Id, GetIncome(config, *contract));
    UserProfileExtensions::AddResource(User(), income);
    std::erase(Profile().Contracts, contract);
    SaveGame();
    return income;
}

}  // namespace Game::ContractRules
