#include "game/debug/EventCarController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(EventCarController)
HANDLERS(EventCarController, OnEngine)

void EventCarController::OnCreated() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    Prepare(MapSceneManagerItemType::EVENTS);
    auto* place = EventCarPlaceController::Instance();
    place->ReloadCar(car);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    OnEngine(true);
}

void EventCarController::OnEngine(bool on) { EventCarPlaceController::Instance()->Car()->SetEngine(on); }

}  // namespace Game
