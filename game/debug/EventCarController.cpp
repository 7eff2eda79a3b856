#include "game/debug/EventCarController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/presentation/PrerenderCarPlaceController.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(EventCarController, front, side)
HANDLERS(EventCarController, OnEngine)

void EventCarController::OnCreated() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile);
    Prepare(MapSceneManagerItemType::EVENTS);
    auto* place = EventCarPlaceController::Instance();
    place->ReloadCar(car);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    OnEngine(true);
    StartTask(TakePictures(car));
}

void EventCarController::OnEngine(bool on) { EventCarPlaceController::Instance()->Car()->SetEngine(on); }

Task<> EventCarController::TakePictures(Ptr<CarData> car) {
    auto* studio = PrerenderCarPlaceController::Instance();
    side->SetTexture(studio->CreateCarRenderSide(car, TextureResolution::_256));
    co_await studio->CreateRender(car, TextureResolution::_256);
    front->SetTexture(studio->preview);
}

}  // namespace Game
