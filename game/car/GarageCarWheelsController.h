#pragma once

#include <array>

#include "game/car/CarWheelsController.h"

namespace Game {

// Wheels of a car on display: they stand by its stance, ease to a steering angle and roll when the car is moved.
class GarageCarWheelsController : public CarWheelsController {
public:
    float steerAngle = 0;   // degrees, at most 25 to either side
    bool isJitter = false;  // the road shakes them
    bool drawSkidsmoke = false, drawSkidmarks = false;
    void Init(const Ptr<Car>& car) override;           // again after a change: another stance is eased to
    void ResetPos() { oldPos = Object().Position(); }  // after it was placed elsewhere, or the wheels spin
    float Speed() const { return Length(velocity); }   // m/s

    void OnStart() override { ResetPos(); }  // by now it stands in its place
    void OnFrame() override;
    TYPE_OF(GarageCarWheelsController, CarWheelsController)

private:
    struct Jitter {  // of an axle, metres
        float value = 0, from = 0, to = 0, time = 0, duration = 0;
        void Move(float seconds);
    };
    void FollowStance(float seconds);
    void UpdateWheels();
    void Skid(const CarWheel& wheel, int& lastSkidMark) const;
    Ptr<StanceConfig> stanceConfig;
    StanceConfig shown;  // on its way there
    Vector3 oldPos{0}, velocity{0};
    float fakeSteerAngle = 0, currentSpeenAngle = 0;
    Jitter front, rear;
    std::array<int, 4> lastSkidMarkIndex{-1, -1, -1, -1};
};

}  // namespace Game
