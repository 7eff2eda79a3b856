#include "game/progression/ContractCarItemContext.h"

#include <algorithm>

#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/frame/DataErrors.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(ContractCarItemContext, IsBusy, CarClassIcon, Image, Cog, IsShowCog, Stars)
HANDLERS(ContractCarItemContext, OnClick)

static bool Refuse(const std::string& textKey, const std::string& parameter = "") {
    ShowDataError(textKey, parameter);
    return false;
}

Ptr<ContractCarItemContext> ContractCarItemContext::Create(const std::string& carId, bool showCog) {
    auto slot = New<ContractCarItemContext>();
    slot->carId = carId;
    slot->IsShowCog = showCog;
    return slot->UpdateProperties() ? slot : nullptr;
}

bool ContractCarItemContext::UpdateProperties() {
    IsBusy = !carId.empty();
    if (!IsBusy) {
        CarClassIcon = LoadPicture("i_plus");
        return true;
    }
    auto car = First(User().Cars, [this](auto& own) { return own.Id == carId; });
    if (!car) return Refuse("ERROR car with id " + carId + " not found");
    if (!ConfigurationsExtensions::GetStockConfiguration(*car))
        return Refuse("error_config_not_found", "car " + car->Model);
    auto kind = ConfigurationsExtensions::GetClassConfiguration(*car);
    if (!kind) return Refuse("error_config_not_found", "car class " + car->Model);
    CarClassIcon = LoadPicture(kind->icon);
    Image = CarRenders::GetCarRender(car);
    Cog = std::to_string(CarDataExtensions::GetCog(car));
    Stars = car->Stars;
    return true;
}

void ContractCarItemContext::OnClick() {
    if (clicked) clicked(carId);
}

void FillSlots(Collection<ContractCarItemContext>& slots, const List<std::string>& cars, int places, bool showCog,
               std::function<void(const std::string& carId)> clicked) {
    slots.Clear();
    for (int i = 0; i < std::max(places, cars.Count()); ++i) {
        auto slot = ContractCarItemContext::Create(i < cars.Count() ? cars[i] : "", showCog);
        if (!slot) continue;
        slot->clicked = clicked;
        slots.Add(slot);
    }
}

}  // namespace Game
