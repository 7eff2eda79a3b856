#include "game/garage/ClaimPlaceController.h"

#include <algorithm>

#include "engine/core/Time.h"

namespace Game {

FIELDS(ClaimPlaceController, start, end, curve)

void ClaimPlaceController::SpawnCar(const Ptr<CarData>& car) {
    StopAllTasks();  // the one before may still be on its way in
    place.Spawn(car, {.carLightType = CarLightTypes::None}, Object(), "Car");
    SceneObject& shown = *place.Get()->sceneObject;
    shown.SetLocalPosition(start);
    if (start != end) shown.SetLocalRotation(LookRotation(end - start));
}

Task<> ClaimPlaceController::Animation() {
    const float duration = curve.Duration();
    for (float time = 0;; time = std::min(duration, time + Time::Delta())) {
        if (!Car()) co_return;
        Car()->sceneObject->SetLocalPosition(Lerp(start, end, Clamp01(curve.Evaluate(time))));
        if (time >= duration) co_return;
        co_await NextFrame();
    }
}

}  // namespace Game
