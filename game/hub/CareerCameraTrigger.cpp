#include "game/hub/CareerCameraTrigger.h"

#include <utility>

#include "game/frame/EventManager.h"
#include "game/hub/MapMenuCarPlaceController.h"

namespace Game {

FIELDS(CareerCameraTrigger, cameraSetting, reach)

void CareerCameraTrigger::OnFrame() {
    auto* place = MapMenuCarPlaceController::IsInstantiated() ? MapMenuCarPlaceController::Instance() : nullptr;
    const bool isNear = place && place->CurrentCar() &&
                        Distance(place->CurrentCar()->sceneObject->Position(), Object().Position()) < reach;
    if (isNear && !std::exchange(isInside, isNear))
        EventManager::DispatchEvent(CameraChangeSettingEvent(cameraSetting));
    isInside = isNear;
}

}  // namespace Game
