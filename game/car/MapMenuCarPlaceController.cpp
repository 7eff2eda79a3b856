#include "game/car/MapMenuCarPlaceController.h"

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/presentation/CareerCameraTrigger.h"

namespace Game {

FIELDS(MapMenuCarPlaceController, data, trajectoryTimeline, steeringWheelTimeline, carBodyXRotateCurve,
       carBodyZRotateCurve)

void MapMenuCarPlaceController::OnCreated() {
    Singleton::OnCreated();
    if (data.empty()) return;
    paths = ReadJsonFile<PathDataAsset>(data);
    paths.CalculateDistance();
}

void MapMenuCarPlaceController::SpawnCar(const Ptr<CarData>& car) {
    CarVisualSettings look = SoftLamps;
    look.carLightMode = CarLightMode::LensFlare | CarLightMode::Glow;
    place.Spawn(car, look, Object(), "CareerPlayerCar");
    CurrentCar()->sceneObject->Add<CareerCarCollider>();
    auto& wheels = CurrentCar()->sceneObject->Get<GarageCarWheelsController>();
    wheels.isJitter = true;
    if (!isPlaying && !isPaused) return;
    Position();
    wheels.ResetPos();
}

void MapMenuCarPlaceController::PlayPath() {
    if (isPlaying || paths.paths.empty()) return;
    isPlaying = true;
    isPaused = false;
    CurrentTime = 0;
}
void MapMenuCarPlaceController::PausePath() {
    isPaused = isPaused || isPlaying;
    isPlaying = false;
}
void MapMenuCarPlaceController::ResumePath() {
    isPlaying = isPlaying || isPaused;
    isPaused = false;
}
void MapMenuCarPlaceController::StopPath() {
    isPlaying = isPaused = false;
    CurrentTime = 0;
}

void MapMenuCarPlaceController::OnDisabled() {
    StopPath();
    CleanCar();
}

void MapMenuCarPlaceController::OnFrame() {
    if (!isPlaying) return;
    CurrentTime += Time::Delta();
    if (CurrentTime > Duration()) CurrentTime -= Duration();
    if (CurrentCar()) Position();
}

void MapMenuCarPlaceController::Position() {
    constexpr float Ahead = 0.05f;  // of the path: where the car looks
    PathData& path = paths.paths.front();
    const float along = trajectoryTimeline.Evaluate(CurrentTime);
    const Vector3 at = path.GetPointAtTime(along), way = path.GetPointAtTime(along + Ahead) - at;
    GarageCar& car = *CurrentCar();
    car.sceneObject->SetPosition(Object().Position() + at);
    if (Length(way) > 0) car.sceneObject->SetRotation(LookRotation(way));
    car.sceneObject->Get<GarageCarWheelsController>().steerAngle = steeringWheelTimeline.Evaluate(CurrentTime);
    car.FindElement(CarElementType::body)
        ->sceneObject->SetLocalEuler(
            {carBodyXRotateCurve.Evaluate(CurrentTime), 0, carBodyZRotateCurve.Evaluate(CurrentTime)});
}

}  // namespace Game
