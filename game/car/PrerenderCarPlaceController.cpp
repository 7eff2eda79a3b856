#include "game/car/PrerenderCarPlaceController.h"

#include "game/car/GarageCarWheelsController.h"
#include "game/frame/Colors.h"
#include "game/frame/Layers.h"
#include "game/frame/TextureUtils.h"

namespace Game {

FIELDS(PrerenderCarPlaceController, renderCamera, renderLight, renderCameraSide, renderLightSide)

void PrerenderCar::Compile() {
    Build(0, Layers::PRERENDERS, true);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    wheels.Init(Self());
    if (CarElement* shadow = FindElement(CarElementType::shadow)) shadow->Hide();
}

static constexpr float Steered = 25, Straight = 1;  // degrees of the front wheels

void PrerenderCarPlaceController::SpawnCar(const Ptr<CarData>& car, float steerAngle) {
    place.Spawn(
        car, {.carLightType = CarLightTypes::None, .carLightMode = CarLightMode::None, .defaultSteerAngle = steerAngle},
        Object(), "PrerenderCar");
}

Ptr<Texture> PrerenderCarPlaceController::CreateCarRender(const Ptr<CarData>& car, TextureResolution size) {
    SpawnCar(car, Steered);
    Ptr<Texture> picture = Render(size, renderCamera.Get(), renderLight.Get());
    place.Clean();
    return picture;
}

Ptr<Texture> PrerenderCarPlaceController::CreateCarRenderSide(const Ptr<CarData>& car, TextureResolution size) {
    SpawnCar(car, Straight);
    Ptr<Texture> picture = Render(size, renderCameraSide.Get(), renderLightSide.Get());
    place.Clean();
    return picture;
}

Task<> PrerenderCarPlaceController::CreateRender(Ptr<CarData> car, TextureResolution size) {
    SpawnCar(car, Steered);
    co_await NextFrame();
    preview = Render(size, renderCamera.Get(), renderLight.Get());
    place.Clean();
}

Ptr<Texture> PrerenderCarPlaceController::Render(TextureResolution size, Camera* camera, Environment* light) {
    constexpr int Samples = 8;
    if (!camera || !light) return TextureUtils::CreateTexture(4, 4, Colors::orange);
    RenderTexture target(bakeResolution, bakeResolution, Samples);
    light->Object().SetActive(true);
    camera->Render(target);
    light->Object().SetActive(false);
    Ptr<Texture> picture = target.ReadBack();
    picture->wrap = Wrap::Clamp;
    int wanted = static_cast<int>(size);
    if (wanted == bakeResolution) return picture;
    return TextureUtils::ResizeTextureCPU(*picture, TextureUtils::ImageFilterMode::Average,
                                          static_cast<float>(wanted) / bakeResolution);
}

}  // namespace Game
