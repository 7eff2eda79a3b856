#pragma once

#include "engine/physics/Collider.h"
#include "game/car/CarControl.h"
#include "game/car/SideTypes.h"
#include "game/car/TrafficData.h"
#include "game/data/ConfigCars.h"

namespace Game {

// One side of a race car. Cars never bounce: whatever a side touches changes the car's speed or pushes it aside.
class CarCollider : public Component {
public:
    SideTypes carSideType = SideTypes::Front;
    virtual void Init(const Ptr<Car>& car);
    CarControl& Control() const { return *carControl; }
    void Forget() { collidedWithCache.clear(); }  // what was touched counts again: the race starts anew
    TYPE_OF(CarCollider, Component)

protected:
    static constexpr float PUSH = 2;   // metres
    void Push(float side);             // away from what was touched, as far as there is room; 1 is right
    void SlowDown(ObstacleType type);  // by what was hit
    void SlowDown(float from, float factor);
    bool HitObstacle(const Contact& contact);  // false: an old one, that counts no more
    bool IsNew(SceneObject& thing);            // each thing counts once for each side
    void HitCar(const CarCollider& other, float speedFactor);

    Weak<Car> car;
    Ref<CarControl> carControl;
    Ptr<CarClassConfig> carClassConfig;

private:
    List<Ref<SceneObject>> collidedWithCache;
};

class FxSparks01;

class PlayerCarCollider : public CarCollider {
public:
    void Init(const Ptr<Car>& car) override;
    void OnContactEnter(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;
    TYPE_OF(PlayerCarCollider, CarCollider)

private:
    float AwayFromWall(const Contact& contact) const;  // 1 is right; 0: no wall, or not with this side
    void LeaveWall(float side);
    static constexpr float SPARKS_ANIMATION_TIME = 0.25f;
    void StartCollisionSparksSparks();
    void StopSparks();
    void Damage();
    void CountTraffic();
    std::string carRarity;
    Ref<FxSparks01> sparks;  // of this side
};

class BotCarCollider : public CarCollider {
public:
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(BotCarCollider, CarCollider)

private:
    bool IsKnockedOutBy(const CarCollider& other) const;
    void KnockOut();
};

}  // namespace Game
