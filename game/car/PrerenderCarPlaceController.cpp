#include "game/car/PrerenderCarPlaceController.h"

#include "engine/draw/FullScreen.h"
#include "engine/draw/Quality.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/frame/Colors.h"
#include "game/frame/Layers.h"
#include "game/frame/TextureUtils.h"

namespace Game {

FIELDS(PrerenderCarPlaceController, renderCamera, renderLight, renderCameraSide, renderLightSide, renderCameraWheel)

void PrerenderCar::Compile() {
    Build(0, Layers::PRERENDERS, true);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    wheels.Init(Self());
    if (CarElement* shadow = FindElement(CarElementType::shadow)) shadow->Hide();
}

static constexpr float Steered = 25, Straight = 1;  // degrees of the front wheels

void PrerenderCarPlaceController::SpawnCar(const Ptr<CarData>& car, float steerAngle, bool withVinyls) {
    place.Spawn(car,
                {.carLightType = CarLightTypes::None,
                 .carLightMode = CarLightMode::None,
                 .defaultSteerAngle = steerAngle,
                 .generateVinyls = withVinyls},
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

Ptr<Texture> PrerenderCarPlaceController::CreateWheelRender(const Ptr<CarData>& car, TextureResolution size) {
    SpawnCar(car, Straight, false);
    for (auto& element : place.Get()->elements)
        if (element->ElementInfo().parent != CarElementType::wheelFL) element->Hide();
    const CarElement& tyre = *place.Get()->FindElement(CarElementType::tyreFL_lod0);
    const Vector3 centre = Object().ToLocal(tyre.sceneObject->ToWorld(tyre.MeshBounds().Centre()));
    SceneObject& eye = renderCameraWheel->Object();
    eye.SetLocalPosition({eye.LocalPosition().x, centre.y, centre.z});
    renderCameraWheel->orthographicSize = tyre.MeshBounds().Size().y / 2;
    Ptr<Texture> picture = Render(size, renderCameraWheel.Get(), renderLightSide.Get());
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
    if (!camera || !light) return TextureUtils::CreateTexture(4, 4, Colors::orange);
    // Twice as large, for smooth edges. With more samples than the screen has, a driver without a GPU would compile all
    // shaders of a car anew, which takes a second.
    constexpr int Drawn = 2 * bakeResolution;
    RenderTexture drawn(Drawn, Drawn, Quality::Antialiasing());
    light->Object().SetActive(true);
    camera->Render(drawn);
    light->Object().SetActive(false);
    RenderTexture smooth(bakeResolution, bakeResolution, 0, RenderTexture::For::Pictures);
    {
        Target target(smooth);
        FullScreen::Copy(drawn);
    }
    Ptr<Texture> picture = smooth.ReadBack();
    picture->wrap = Wrap::Clamp;
    int wanted = static_cast<int>(size);
    if (wanted == bakeResolution) return picture;
    return TextureUtils::ResizeTextureCPU(*picture, TextureUtils::ImageFilterMode::Average,
                                          static_cast<float>(wanted) / bakeResolution);
}

}  // namespace Game
