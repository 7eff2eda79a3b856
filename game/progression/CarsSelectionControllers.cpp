#include "game/progression/CarsSelectionControllers.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarTasks.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ContractRules.h"
#include "game/rules/DataModelUtils.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CarsSelectionContext, Cars, SlotsCars, Icon, Title, Description, Hint, RequiredTitle, RequiredText, RequiredIcon,
       IsShowStartButton, IsRunning)
FIELDS(CarsSelectionController)
HANDLERS(CarsSelectionController, OnBackBtnHandler)
FIELDS(ContractCarSelectionController)
HANDLERS(ContractCarSelectionController, OnRunBtnHandler, OnUpdateBtnHandler)
FIELDS(TimeTasksCarsSelectionDialogController)
HANDLERS(TimeTasksCarsSelectionDialogController, OnClickStart)
FIELDS(TimeSlotsTasksCarsSelectionDialogController)
HANDLERS(TimeSlotsTasksCarsSelectionDialogController, OnClickStart)

// ------------------------------------------------------------------------------------------------- what all have

void CarsSelectionController::Begin(const List<std::string>& picked, const List<std::string>& busy) {
    context = ContextOf<CarsSelectionContext>(Object());
    cars = picked;
    std::erase(cars, "");
    busyCars = busy;
    auto isBusy = [&](auto& car) { return Extensions::Contains(busyCars, car->Id); };
    const bool areAllBusy = std::ranges::all_of(User().Cars, isBusy);
    context->Hint = LocalizationManager::Get(areAllBusy ? "pick_cars_busy" : "pick_cars_hint");
    CarContextManager::Instance()->UpdatePropertiesAllCars();
    Rebuild();
}

void CarsSelectionController::Rebuild() {
    FillSlots(context->SlotsCars, cars, Places(), IsShowCog(), [this](auto& carId) { OnCarDeselected(carId); });
    context->Cars.Clear();
    ListCars();
    UpdateContext();
}

Ptr<CarContext> CarsSelectionController::Offer(const CarConfig& model) {
    auto car = CarContextManager::Instance()->GetCarGlobal(model.id);
    if (!car) return nullptr;
    std::string id = car->IsClaimed ? car->GetCarData()->Id : "";
    if (Extensions::Contains(busyCars, id) || Extensions::Contains(cars, id)) return nullptr;
    auto item = New<CarContext>(*car);
    item->CarSelected = [this, id](auto&) { OnCarSelected(id); };
    return item;
}

void CarsSelectionController::ListCars() {
    List<Ptr<CarContext>> offered;
    for (const auto& car : User().Cars)
        if (auto model = ConfigurationsExtensions::GetStockConfiguration(*car))
            if (auto item = Offer(*model)) offered.push_back(item);
    std::ranges::reverse(offered);  // the newest first among equals
    std::ranges::stable_sort(offered, {}, [](auto& item) { return item->Cog.Get(); });
    for (auto& item : offered) context->Cars.Add(item);
}

// The next car moves up under the finger. A double click takes one, but who taps on quickly takes one after the other:
// only his second tap looks like that of a double click. Two thumbs on two cars are none.
bool CarsSelectionController::IsDoubleClick() {
    constexpr double Quick = 0.25;  // real seconds
    SceneObject* pressed = PointerRouter::Selected();
    const Vector2 place = pressed ? RectTransform::Of(*pressed).ScreenRect().Centre() : Vector2(0);
    quickClicks = lastClick.Age() < Quick && lastClick.IsNear(place) ? quickClicks + 1 : 1;
    lastClick = {.pixel = place, .time = Time::Real()};
    PointerRouter::ForgetClick();  // it would take each second quick tap for one
    return quickClicks == 2;
}

void CarsSelectionController::OnCarSelected(std::string carId) {
    if (IsDoubleClick() || carId.empty() || IsFull()) return;
    cars.push_back(carId);
    Rebuild();
}

void CarsSelectionController::OnCarDeselected(const std::string& carId) {
    if (IsDoubleClick() || carId.empty()) return;
    std::erase(cars, carId);
    Rebuild();
}

// ----------------------------------------------------------------------------------------------------- for a contract

void ContractCarSelectionController::Initialize(const Ptr<ContractsConfig>& of) {
    config = of;
    contract = ContractRules::GetRunning(*config);
    Begin(contract ? contract->carIds : List<std::string>(), ContractRules::GetCarsElsewhere(*config));
    context->Icon = LoadPicture(config->icon);
    context->Title = LocalizationManager::Get(config->title);
    context->Description =
        Format("{0}\n{1}: {2}", LocalizationManager::Get(config->description),
               LocalizationManager::Get("contract_per_point"), ContractRules::GetLoot(*config).Amount);
    context->RequiredTitle = LocalizationManager::Get("contract_per_hour");
    context->RequiredIcon = ResourceContext(ContractRules::GetLoot(*config)).Icon;
    context->IsRunning = contract != nullptr;
}

int ContractCarSelectionController::Places() const { return User().Cars.Count(); }

void ContractCarSelectionController::ListCars() {
    for (const auto& model : GlobalData::Configurations->Cars) {
        auto item = Offer(*model);
        if (!item) continue;
        if (!item->IsClaimed)
            context->Cars.Add(item);
        else
            context->Cars.Insert(0, item);
    }
}

void ContractCarSelectionController::UpdateContext() {
    context->RequiredText = std::to_string(ContractRules::GetRate(*config, cars));
    context->IsShowStartButton = !contract && !cars.empty();
}

void ContractCarSelectionController::OnRunBtnHandler() {
    if (contract || cars.empty()) return;
    ContractRules::Start(*config, cars);
    Close(true);
}

void ContractCarSelectionController::OnUpdateBtnHandler() {
    if (!contract) return;
    ContractRules::ChangeCars(*config, *contract, cars);
    Close(true);
}

// --------------------------------------------------------------------------------------------------------- for tasks

void TimeTasksCarsSelectionDialogController::Initialize(const Ptr<TimeTasksData>& task) {
    source = task;
    Begin(task->Cars, CarTasks::GetCarsElsewhere(*task));
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(task->ResourceId, task->Reward));
    if (resource) context->Icon = LoadPicture(resource->image);
    context->Title = LocalizationManager::Get("time_slots_tasks_select_cars_title");
    context->Description = LocalizationManager::Get(DataModelUtils::GetConfig(*task)->description);
    context->RequiredTitle = LocalizationManager::Get("car_cog_title");
    InvokeRepeating(&TimeTasksCarsSelectionDialogController::UpdateContext, 1, 1);  // a new day asks for another rating
}

void TimeTasksCarsSelectionDialogController::UpdateContext() {
    context->RequiredText = Format("{0}/{1}", CarTasks::GetCogSum(cars), source->RequiredCog);
    context->IsShowStartButton = CarTasks::CanStart(*source, cars);
}

void TimeTasksCarsSelectionDialogController::OnClickStart() { Close(CarTasks::Start(*source, cars)); }

void TimeSlotsTasksCarsSelectionDialogController::Initialize(const Ptr<TimeSlotsTasksData>& task) {
    source = task;
    Begin(task->Cars, CarTasks::GetCarsElsewhere(*task));
    auto config = DataModelUtils::GetConfig(*task);
    context->Icon = LoadPicture(config->image);
    context->Title = LocalizationManager::Get("time_slots_tasks_select_cars_title");
    context->Description = LocalizationManager::Get(config->description);
    context->RequiredTitle = LocalizationManager::Get("task_cars");
    InvokeRepeating(&TimeSlotsTasksCarsSelectionDialogController::UpdatePlaces, 1, 1);
}

// A new day asks for more cars from who has won some.
void TimeSlotsTasksCarsSelectionDialogController::UpdatePlaces() {
    if (context->SlotsCars.Count() < Places()) Rebuild();
}

void TimeSlotsTasksCarsSelectionDialogController::UpdateContext() {
    context->RequiredText = Format("{0}/{1}", cars.Count(), Places());
    context->IsShowStartButton = CarTasks::CanStart(*source, cars);
}

void TimeSlotsTasksCarsSelectionDialogController::OnClickStart() { Close(CarTasks::Start(*source, cars)); }

}  // namespace Game
