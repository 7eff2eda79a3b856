#include "game/race/RaceWayController.h"

#include "engine/ui/RectTransform.h"
#include "game/car/CarControl.h"
#include "game/race/RaceController.h"
#include "game/race/RaceHudController.h"

namespace Game {

FIELDS(RaceWayController, road, tick)

void RaceWayController::OnCreated() {
    auto* race = RaceController::Instance();
    if (!race) return;
    road->SetKey("road_" + race->RaceData()->Track->Road);
    for (auto& rival : race->BotCars()) ticks.push_back({Instantiate(tick, &Object()), rival});
}

void RaceWayController::OnLateFrame() {
    float wide = Object().Get<RectTransform>().Width();
    for (auto& [object, rival] : ticks) {
        auto car = rival.Lock();
        bool isThere = car && car->sceneObject && car->sceneObject->IsActive();
        object->SetActive(isThere);
        if (!isThere) continue;
        float share = Clamp01(RaceHudController::ProgressOf(*car->controlComp));
        object->Get<RectTransform>().SetAnchoredPosition({(share - 0.5f) * wide, 0});
    }
}

}  // namespace Game
