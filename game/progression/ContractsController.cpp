#include "game/progression/ContractsController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/presentation/MapSceneManager.h"
#include "game/progression/CarsSelectionControllers.h"
#include "game/rules/ContractRules.h"
#include "game/rules/ProfileDialogs.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ContractItemContext, ContractCars, Icon, LootIcon, Title, Description, MoneyPerHour, AllCarsMoneyPerHour,
       TotalSum, TimeLeft, IsIdle, IsRunning, TimeIsOver)
HANDLERS(ContractItemContext, OnSettingsBtnHandler, OnTakeBtnHandler)
FIELDS(ContractsContext, Items)
FIELDS(ContractsController)
HANDLERS(ContractsController, OnBackBtnHandler)

void ContractItemContext::UpdateProperties() {
    ResourceContext loot(ContractRules::GetLoot(*config));
    contractData = ContractRules::GetRunning(*config);
    Icon = LoadPicture(config->icon);
    LootIcon = loot.Icon;
    Title = LocalizationManager::Get(config->title);
    Description = LocalizationManager::Get(config->description);
    MoneyPerHour = std::to_string(ContractRules::GetLoot(*config).Amount);
    FillSlots(ContractCars, contractData ? contractData->carIds : List<std::string>(), User().Cars.Count(), true);
    UpdateTimeProperties();
}

void ContractItemContext::UpdateTimeProperties() {
    IsIdle = !contractData;
    TimeSpan left = contractData ? ContractRules::GetTimeLeft(*config, *contractData) : TimeSpan();
    IsRunning = left > TimeSpan();
    TimeIsOver = contractData && !IsRunning;
    if (!contractData) return;
    AllCarsMoneyPerHour = std::to_string(ContractRules::GetRate(*config, contractData->carIds));
    TotalSum = std::to_string(ContractRules::GetIncome(*config, *contractData));
    const int64_t seconds = left.ticks / TimeSpan::PerSecond;
    TimeLeft = Format("{0:D}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// ---------------------------------------------------------------------------------------------------------- the screen

void ContractsController::Initialize(const ScreenData&) {
    context = ContextOf<ContractsContext>(Object());
    UpdateContractList();
    StartTask(Show());
    SetInit(true);
}

void ContractsController::OnEnabled() {
    if (IsInit()) StartTask(Show());
}
void ContractsController::OnDisabled() { CancelInvoke(); }

Task<> ContractsController::Show() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::CONTRACTS);
    UpdateTimer();
    InvokeRepeating(&ContractsController::UpdateTimer, 1, 1);
    co_await SplashScreenController::Instance()->Hide();
}

void ContractsController::UpdateContractList() {
    context->Items.Clear();
    for (const auto& config : GlobalData::Configurations->Contracts) {
        auto row = New<ContractItemContext>(config);
        row->change = [this](auto& chosen) { StartTask(SelectedCar(chosen)); };
        row->take = [this](auto& chosen) { Take(chosen); };
        row->UpdateProperties();
        context->Items.Add(row);
    }
}

void ContractsController::UpdateTimer() {
    for (auto& row : context->Items) row->UpdateTimeProperties();
}

Task<> ContractsController::SelectedCar(Ptr<ContractsConfig> config) {
    auto dialog = UiController::Instance()->ShowDialog<ContractCarSelectionController>("ContractCarSelection");
    dialog->Initialize(config);
    co_await dialog->Wait();
    if (dialog->Result) UpdateContractList();
}

void ContractsController::Take(const Ptr<ContractsConfig>& config) {
    ResourceItem income = ContractRules::Take(*config);
    if (income.Id.empty()) return;
    UpdateContractList();
    if (income.Amount > 0 && Dialogs.ShowRewards)
        Dialogs.ShowRewards({income}, "");  // the cars may have been taken back
}

Task<> ContractsController::OnBackBtnHandler() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    Close();
    // They led here, and went with the screen below.
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_MISSIONS);
}

}  // namespace Game
