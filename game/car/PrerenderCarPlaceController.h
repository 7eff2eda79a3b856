#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "game/car/CarPlace.h"
#include "game/frame/Singleton.h"

namespace Game {

enum class TextureResolution {
    _4 = 4,
    _8 = 8,
    _16 = 16,
    _32 = 32,
    _64 = 64,
    _128 = 128,
    _256 = 256,
    _512 = 512,
    _1024 = 1024
};

// A car that is only photographed.
class PrerenderCar : public Car {
public:
    using Car::Car;
    void Compile() override;
};

// The studio where cars are photographed for lists and dialogs, on a clear background.
class PrerenderCarPlaceController : public Singleton<PrerenderCarPlaceController> {
public:
    // All stand below this object and are put away between the pictures.
    Ref<Camera> renderCamera, renderCameraSide, renderCameraWheel;
    Ref<Environment> renderLight, renderLightSide;
    Ptr<Texture> preview;  // the last one of CreateRender
    static constexpr int bakeResolution = 256;

    // Builds the car, draws it and destroys it again, all within the call. A small orange one without camera or light.
    Ptr<Texture> CreateCarRender(const Ptr<CarData>& car, TextureResolution size);
    Ptr<Texture> CreateCarRenderSide(const Ptr<CarData>& car, TextureResolution size);
    Ptr<Texture> CreateWheelRender(const Ptr<CarData>& car, TextureResolution size);  // fills the picture
    Task<> CreateRender(Ptr<CarData> car, TextureResolution size);  // the car stands there for a frame

    void OnDisabled() override { place.Clean(); }
    TYPE_OF(PrerenderCarPlaceController, Component)

private:
    void SpawnCar(const Ptr<CarData>& car, float steerAngle, bool withVinyls = true);
    static Ptr<Texture> Render(TextureResolution size, Camera* camera, Environment* light);
    CarPlace<PrerenderCar> place;
};

}  // namespace Game
