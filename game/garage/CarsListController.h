#pragma once

#include "game/garage/CarsList.h"
#include "game/ui/DialogController.h"

namespace Game {

// The dialogs with these lists. Opened by name alone, they begin with the active car.
class CarsListController : public DialogController {
public:
    Ref<CarsList> carsList;
    std::string carModel;
    void Initialize(const std::string& model);
    void OnStart() override;
    TYPE_OF(CarsListController, DialogController)
};

}  // namespace Game
