#include "game/garage/CarsListController.h"

#include "game/data/GlobalData.h"

namespace Game {

FIELDS(CarsListController, carsList)

void CarsListController::Initialize(const std::string& model) {
    carModel = model;
    carsList->Initialize(*this);
}
void CarsListController::OnStart() {
    if (carModel.empty()) Initialize(Profile().ActiveCarModel);
}

}  // namespace Game
