#pragma once

#include <functional>

#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"
#include "game/progression/ContractCarItemContext.h"
#include "game/ui/ScreenController.h"

namespace Game {

class ContractItemContext : public Context {
public:
    Collection<ContractCarItemContext> ContractCars;
    Property<Ptr<Sprite>> Icon, LootIcon;
    Property<std::string> Title, Description;
    Property<std::string> MoneyPerHour;         // for each point of rating
    Property<std::string> AllCarsMoneyPerHour;  // these cars together
    Property<std::string> TotalSum, TimeLeft;
    Property<bool> IsIdle, IsRunning, TimeIsOver;  // one of them

    Ptr<ContractsConfig> config;
    std::function<void(const Ptr<ContractsConfig>& config)> change, take;

    explicit ContractItemContext(const Ptr<ContractsConfig>& config = nullptr) : config(config) {}
    void UpdateProperties();
    void UpdateTimeProperties();
    void OnSettingsBtnHandler() { change(config); }
    void OnTakeBtnHandler() { take(config); }
    TYPE_OF(ContractItemContext, Context)

private:
    Ptr<ContractData> contractData;  // none while idle
};

class ContractsContext : public Context {
public:
    Collection<ContractItemContext> Items;
    TYPE_OF(ContractsContext, Context)
};

// Parked cars earn here.
class ContractsController : public ScreenController {
public:
    void Initialize(const ScreenData& data) override;
    Task<> OnBackBtnHandler();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(ContractsController, ScreenController)

private:
    Task<> Show();
    void UpdateContractList();
    void UpdateTimer();
    Task<> SelectedCar(Ptr<ContractsConfig> config);
    void Take(const Ptr<ContractsConfig>& config);
    Ptr<ContractsContext> context;
};

}  // namespace Game
