#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/Game.h"

// Small movements of what stands around the cars.
namespace Game {

// Turns about its own forward axis: a fan, a wheel on the wall.
class LocalRotate : public Component {
public:
    float fSpeedOfRotation = 1;  // degrees a second
    void OnFrame() override;
    TYPE_OF(LocalRotate, Component)
};

// Clouds and mist that hang there already when the scene opens.
class CloudController : public Component {
public:
    float simulateTime = 25;  // seconds
    void OnStart() override;
    TYPE_OF(CloudController, Component)
};

// Shows a mesh between two forms of it.
class InterpolateDiformation : public Component {
public:
    Ptr<Mesh> mesh1, mesh2;
    float deformationRange = 0.5f;  // 0: the first one, 1: the second
    Vector3 scaleRange{1};
    void OnFrame() override;
    TYPE_OF(InterpolateDiformation, Component)

private:
    float currentDeformationRange = -1;
    Vector3 currentScaleRange{-1};
};

}  // namespace Game
