#pragma once

#include "engine/ui/ScrollView.h"
#include "game/garage/CarContext.h"
#include "game/rules/MinigameData.h"
#include "game/ui/DialogController.h"

namespace Game {

class RaceCarSelectionContext : public Context {
public:
    Collection<CarContext> Items;
    TYPE_OF(RaceCarSelectionContext, Context)
};

// Which car the player drives. Closed in any other way than with the button, its result is false.
class RaceCarSelectionController : public DialogController {
public:
    Ref<ScrollView> list;
    std::string Selected;  // model

    void Initialize(const CarFilter& filter);
    void OnRunBtnHandler() { Close(true); }
    TYPE_OF(RaceCarSelectionController, DialogController)

private:
    void DisplayCars();
    void OnCarSelected(CarContext& chosen);
    Ptr<RaceCarSelectionContext> context;
    CarFilter filter;
};

}  // namespace Game
