#include "game/presentation/PrerenderCarPlaceController.h"

#include "game/car/GarageCarWheelsController.h"
#include "game/frame/Colors.h"
#include "game/frame/Layers.h"
#include "game/frame/TextureUtils.h"

namespace Game {

FIELDS(PrerenderCarPlaceController, renderCamera, renderLight)

void PrerenderCar::Compile() {
    Build(0, Layers::PRERENDERS, true);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    wheels.Init(Self());
    if (CarElement* shadow = FindElement(CarElementType::shadow)) shadow->Hide();
}

Ptr<Texture> PrerenderCarPlaceController::CreateCarRender(const Ptr<CarData>& car, TextureResolution size) {
    constexpr float SteerAngle = 25;
    place.Spawn(
        car, {.carLightType = CarLightTypes::None, .carLightMode = CarLightMode::None, .defaultSteerAngle = SteerAngle},
        Object(), "PrerenderCar");
    Ptr<Texture> picture = Render(size);
    place.Clean();
    return picture;
}

Ptr<Texture> PrerenderCarPlaceController::Render(TextureResolution size) {
    constexpr int Samples = 8;
    if (!renderCamera || !renderLight) return TextureUtils::CreateTexture(4, 4, Colors::orange);
    Ptr<RenderTexture> target = RenderTexture::Temporary(bakeResolution, bakeResolution, Samples);
    renderLight->Object().SetActive(true);
    renderCamera->Render(*target);
    renderLight->Object().SetActive(false);
    Ptr<Texture> picture = target->ReadBack();
    picture->wrap = Wrap::Clamp;
    int wanted = static_cast<int>(size);
    if (wanted == bakeResolution) return picture;
    return TextureUtils::ResizeTextureCPU(*picture, TextureUtils::ImageFilterMode::Average,
                                          static_cast<float>(wanted) / bakeResolution);
}

}  // namespace Game
