#pragma once

#include "engine/core/Task.h"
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
    // Both stand below this object and are put away between the pictures.
    Ref<Camera> renderCamera;
    Ref<Environment> renderLight;
    Ref<Camera> renderCameraSide;  // from the left, with its wheels straight
    Ref<Environment> renderLightSide;
    static constexpr int bakeResolution = 256;

    // Builds the car, draws it and destroys it again, all within the call. A small orange one without camera or light.
    Ptr<Texture> CreateCarRender(const Ptr<CarData>& car, TextureResolution size);
    Ptr<Texture> CreateCarRenderSide(const Ptr<CarData>& car, TextureResolution size);
    // Draws it when the frame is complete, and keeps the picture in `preview`.
    Task<> CreateRender(Ptr<CarData> car, TextureResolution size);
    Ptr<Texture> preview;

    void OnDisabled() override { place.Clean(); }
    TYPE_OF(PrerenderCarPlaceController, Component)

private:
    void SpawnCar(const Ptr<CarData>& car, float steerAngle);
    static Ptr<Texture> Render(const Ref<Camera>& camera, const Ref<Environment>& light, TextureResolution size);
    CarPlace<PrerenderCar> place;
};

}  // namespace Game
