#include "game/debug/CarBuilder.h"

#include "game/car/GarageCarWheelsController.h"
#include "game/debug/BenchmarkCarPlaceController.h"
#include "game/rules/CarUtils.h"

namespace Game {

FIELDS(CarBuilder)

void CarBuilder::CreateCar() {
    if (!carConfig) return;
    current = Car::Make<GarageCar>(CarUtils::GenerateCar(carConfig->id), BenchmarkCarPlaceController::DisplaySettings(),
                                   Object(), "Built car");
    built.push_back(current);
}

void CarBuilder::ChangeWheelsLod(int level) {
    if (!current) return;
    for (CarWheel& wheel : current->carWheelsController->wheelsData) wheel.SwitchLOD(level == 0);
}

void CarBuilder::Clear() {
    for (auto& car : built) car->Destroy();
    built.clear();
    current = nullptr;
}

}  // namespace Game
