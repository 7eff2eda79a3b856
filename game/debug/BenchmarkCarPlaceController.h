#pragma once

#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// Six places for cars in the scene "Benchmark". Building them is measured.
class BenchmarkCarPlaceController : public Singleton<BenchmarkCarPlaceController> {
public:
    struct Options {
        bool vinyls = true, numbers = true;
    };
    struct Place {
        Vector3 position;
        float yaw;  // degrees
    };
    static constexpr Place CAR_TRANSFOMS[] = {{{-4, 0, -5}, 135}, {{4, 0, -5}, 225}, {{-4, 0, 0}, 135},
                                              {{4, 0, 0}, 225},   {{-4, 0, 5}, 135}, {{4, 0, 5}, 225}};

    List<Ptr<GarageCar>> cars;
    double CarsCreateTime = 0;  // seconds, of the last Init

    void Init(const List<Ptr<CarData>>& data, Options options);
    Ptr<GarageCar> AddCar(const Ptr<CarData>& data, const CarVisualSettings& settings);  // throws when it is full
    void RemoveCar(const Ptr<CarData>& data);
    void CleanCarPlace();
    Task<> Clear();  // and lets go of what only they used

    static CarVisualSettings DisplaySettings();
    void OnDestroyed() override;
    TYPE_OF(BenchmarkCarPlaceController, Component)
};

}  // namespace Game
