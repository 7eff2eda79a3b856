#include "game/debug/BenchmarkCarPlaceController.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Console.h"

namespace Game {

FIELDS(BenchmarkCarPlaceController)

CarVisualSettings BenchmarkCarPlaceController::DisplaySettings() {
    CarVisualSettings settings;
    settings.defaultSteerAngle = 25;
    settings.idleSmoke = true;
    return settings;
}

void BenchmarkCarPlaceController::Init(const List<Ptr<CarData>>& data, Options options) {
    CarVisualSettings settings = DisplaySettings();
    settings.generateVinyls = options.vinyls;
    double start = Device::SecondsSinceStart();
    for (auto& car : data) AddCar(car, settings);
    CarsCreateTime = Device::SecondsSinceStart() - start;
    Console::Log(Format("<color=#eeeeee>Cars create time: <b>{0}</b></color>", CarsCreateTime),
                 ConsoleChannelType::Benchmark);
    if (options.numbers) return;
    for (auto& car : cars)
        if (CarElement* plate = car->FindElement(CarElementType::numbers)) plate->Hide();
}

Ptr<GarageCar> BenchmarkCarPlaceController::AddCar(const Ptr<CarData>& data, const CarVisualSettings& settings) {
    size_t index = cars.size();
    if (index >= std::size(CAR_TRANSFOMS)) throw Error("there are no more places for cars");
    double start = Device::SecondsSinceStart();
    auto car = Car::Make<GarageCar>(data, settings, Object(), Format("Car [{0}]", index));
    Console::Log(
        Format("Car_{0} [{1}] create time: {2:0.000}", index, data->Model, Device::SecondsSinceStart() - start),
        ConsoleChannelType::Benchmark);
    car->sceneObject->SetLocalPosition(CAR_TRANSFOMS[index].position);
    car->sceneObject->SetLocalEuler({0, CAR_TRANSFOMS[index].yaw, 0});
    cars.push_back(car);
    return car;
}

void BenchmarkCarPlaceController::RemoveCar(const Ptr<CarData>& data) {
    auto found = std::ranges::find_if(cars, [&](auto& car) { return car->carData == data; });
    if (found == cars.end()) return;
    (*found)->Destroy();
    cars.erase(found);
}

void BenchmarkCarPlaceController::CleanCarPlace() {
    for (auto& car : cars) car->Destroy();
    cars.clear();
}

Task<> BenchmarkCarPlaceController::Clear() {
    CleanCarPlace();
    co_await NextFrame();
    CacheManager::Clear();
}

void BenchmarkCarPlaceController::OnDestroyed() {
    CleanCarPlace();
    Singleton::OnDestroyed();
}

}  // namespace Game
