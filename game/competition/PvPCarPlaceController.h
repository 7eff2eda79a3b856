#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/draw/Camera.h"
#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// Where the two cars of a duel meet before it: the rival drives in, then both set off. Offsets and rotations are
// relative to the place; a curve tells the metres ahead after so many seconds, and lasts to its last key.
class PvPCarPlaceController : public Singleton<PvPCarPlaceController> {
public:
    Vector3 playerCarPosOffset{0}, playerCarRotation{0}, opponentCarPosOffset{0}, opponentCarRotation{0};
    AnimationCurve spawnAnimationCurve, runAnimationCurve;
    Ref<Camera> eye;

    void SpawnPlayerCar(const Ptr<CarData>& car);
    void SpawnOpponentCar(const Ptr<CarData>& car);
    void CleanCarPlace();
    void UpdatePositions();
    bool IsFilled() const { return player.Get() && opponent.Get(); }
    Started<> StartOpponentAnimation() { return StartTask(Animate(spawnAnimationCurve, false)); }
    Started<> StartRunAnimation() { return StartTask(Animate(runAnimationCurve, true)); }

    void OnLateFrame() override;
    void OnDisabled() override { CleanCarPlace(); }
    TYPE_OF(PvPCarPlaceController, Component)

private:
    Task<> Animate(AnimationCurve curve, bool both);
    void Put(const Ptr<GarageCar>& car, Vector3 offset, Vector3 rotation, float ahead) const;

    CarPlace<GarageCar> player, opponent;
};

// The meeting before a duel, in place of the hub; a touch cuts it short.
class DuelFaceOff {
public:
    static Task<> Play(Ptr<CarData> own, Ptr<CarData> rival);
};

}  // namespace Game
