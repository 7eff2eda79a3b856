#include "game/garage/CarListPanel.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/ui/ScrollItems.h"

namespace Game {

FIELDS(CarListPanelContext, Cars)
FIELDS(CarListPanel, scroller)

void CarListPanel::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, &CarListPanel::MarkActiveCar);
    MarkActiveCar();
}

void CarListPanel::MarkActiveCar() {
    for (auto& item : ContextOf<CarListPanelContext>(Object())->Cars)
        item->IsActiveCar = item->Source->id == Profile().ActiveCarModel;
}

void CarListPanel::Initialize() {
    auto context = ContextOf<CarListPanelContext>(Object());
    context->Cars.Clear();
    CarContextManager::Instance()->SortCarsList();
    for (auto& car : CarContextManager::Instance()->cars) {
        auto item = New<CarContext>(*car);
        item->CarSelected = [this](CarContext& chosen) {
            if (OnCarSelected) OnCarSelected(chosen.Source->id);
        };
        context->Cars.Add(item);
    }
    MarkActiveCar();
    scroller->SetNormalizedPosition({0, 0});
}

void CarListPanel::Select(const std::string& model) const {
    auto context = ContextOf<CarListPanelContext>(Object());
    for (auto& item : context->Cars) {
        item->IsSelected = item->Source->id == model;
        if (item->IsSelected) RevealRow(*scroller, *item);
    }
}

void CarListPanel::Refresh() const {
    for (auto& item : ContextOf<CarListPanelContext>(Object())->Cars) item->UpdateProperties();
}

}  // namespace Game
