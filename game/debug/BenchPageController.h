#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/DropDown.h"
#include "game/car/Trajectory.h"
#include "game/debug/CarBuilder.h"
#include "game/race/MinimapController.h"

namespace Game {

// The bench of the workshop: a car of any model, and what can be tried on it and beside it. Each row of the page is one
// function here. Stands on the screen "Benchmark", over the scene of that name.
class BenchPageController : public Component {
public:
    Ref<DropDown> cars, materials, roads, effects;
    Ref<Label> answer, touches;  // what the last row has found; where fingers are
    Ref<SceneObject> crate;
    Ref<RawImage> front, side;  // the built car, as lists show it and right from the side

    void OnBuild();
    void OnWheelDetails();
    void OnClear();
    void OnSixCars();
    void OnSpeed(float kilometresPerHour);  // turns the wheels on the spot
    void OnPaint();                         // every corner of the body in one colour
    void OnMaterial();                      // for parts that no car has yet, on the body
    void OnRims(float size);                // 0: the smallest, 1: the largest
    void OnMesh();                          // its figures into the log, and there and back through its file format
    void OnPictures();
    void OnBoxes();    // where each part begins and ends, and a parking space
    void OnDetails();  // of the shaders
    void OnCrate();
    void OnRoad();
    void OnRoadPlace(float part);
    void OnNames();  // 400 into the log
    void OnEffect();
    void OnEffectStrength(float strength);

    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;  // the player's shader details come back
    TYPE_OF(BenchPageController, Component)

private:
    void Say(const std::string& text);
    void ShowWheels(bool detailed);
    CarElement* Body() const;  // none without a car
    Vector3 WheelScale(CarElementType tyre) const;
    Ref<CarBuilder> builder;
    Ref<SceneObject> guides;
    Ref<MinimapController> minimap;
    Ptr<Trajectory> road;
    Ref<ImageEffect> effect;
    float speed = 0, angle = 0;                  // m/s, degrees
    float roadPlace = 0.5f, effectStrength = 1;  // as their sliders begin
    int spinStage = -1;
    bool isDetailed = true, isBest = true;
};

}  // namespace Game
