#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "game/car/CarControl.h"

namespace Game {

// Two pedals and a short way. The brake wins when both are held, and while a gear is changed the gas does nothing.
class BrakeRaceCarControl : public CarControl {
public:
    bool requestedBrake = false, requestedAccelerate = false;  // the pedals
    // How the player revved before the start, 0 to 1: what grip the tyres have in the first moment, and how long they
    // slip.
    float gripCoeff = 0, controlCoeff = 0;
    bool isInFinishCollider = false;  // inside the zone

    void Finish();  // it only brakes from now on
    void InitModifiers() override;
    using CarControl::SetPositionAndRotation;
    void SetPositionAndRotation(float time) override;
    float GetDesiredDistance() const override { return 0.5f; }

    void OnCreated() override;
    void OnFixedStep() override;
    void OnLateFrame() override {}  // no borders
    void OnContactEnter(const Contact& contact) override;
    void OnContactExit(const Contact& contact) override;
    TYPE_OF(BrakeRaceCarControl, CarControl)

protected:
    void AnalizeControl() override;
    void CalculateCarPhysics() override;

private:
    void OnStartLightsHandler();
    void ShowBrakeLights();
    Quaternion Heading() const;
    float Deceleration() const;  // m/s^2
    void Push(Collider& obstacle);
    std::vector<Ref<Collider>> alreadyCollided;
    bool areBrakeLightsOn = false;
};

}  // namespace Game
