#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Fades the race's picture to black and back. The UI stays.
class CameraBlackOut : public Component {
public:
    float BleachAnimationTime = 0.3f;  // seconds
    static CameraBlackOut* Find();     // of the scene

    // `isReversed`: back to the picture. The first one doesn't wait; a new fade ends the running one.
    void BlackOut(bool isReversed);
    Task<> BlackOutWait(bool isReversed);
    void BlackOutInstant(bool isReversed);
    TYPE_OF(CameraBlackOut, Component)

private:
    void Cover(float intensity);
};

}  // namespace Game
