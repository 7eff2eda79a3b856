#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Game.h"
#include "game/frame/Range.h"

namespace Game {

class CarControl;

// Engine speed within the gear, the gear, and the speed.
class TachometerController : public Component {
public:
    Ref<Label> currentGearText, currentSpeedText;
    Ref<SceneObject> tachometerArrow;  // its needle, that points down at 0
    Ref<Image> revs;                   // filled up to the needle, when there is one
    Ref<CarControl> player;
    // Where it stands in each gear, degrees: at its lowest and at its highest speed.
    List<Range> rpmAngles{{80, 250}, {140, 250}, {155, 250}, {170, 250}, {180, 250}, {190, 250}, {200, 250}};

    float Angle() const { return rpmArrowAngleAnimated; }              // of the needle, degrees
    void ContinueFrom(float angle) { rpmArrowAngleAnimated = angle; }  // of the needle, degrees
    void OnCreated() override { rpmArrowAngleAnimated = rpmAngles[0].min; }
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(TachometerController, Component)

private:
    float WantedAngle();
    void MoveNeedle();
    float minSpeedFuture = 0, minSpeedCurrent = 0;
    float rpmArrowAngleAnimated = 0;
    float rpmDragArrowAngleAnimatedTime = 0;
};

}  // namespace Game
