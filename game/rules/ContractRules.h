#pragma once

#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"
#include "game/data/ResourceItem.h"

// Cars on a contract earn for its time, each by its rating. What they earned is paid at the end, all at once.
namespace Game::ContractRules {

Ptr<ContractData> GetRunning(const ContractsConfig& config);                 // or over and not paid yet; none
ResourceItem GetLoot(const ContractsConfig& config);                         // for each point of rating in an hour
int GetRate(const ContractsConfig& config, const List<std::string>& cars);   // what these cars earn in an hour
int GetIncome(const ContractsConfig& config, const ContractData& contract);  // so far
TimeSpan GetTimeLeft(const ContractsConfig& config, const ContractData& contract);
List<std::string> GetCarsElsewhere(const ContractsConfig& config);  // on other contracts

void Start(const ContractsConfig& config, const List<std::string>& cars);
void ChangeCars(const ContractsConfig& config, ContractData& contract, const List<std::string>& cars);
// Ends the contract and grants the income. Nothing, an empty item, while its time isn't over.
ResourceItem Take(const ContractsConfig& config);

}  // namespace Game::ContractRules
