#pragma once

#include "engine/ui/Image.h"
#include "game/frame/Range.h"
#include "game/race/StartLightsDialog.h"

namespace Game {

class BrakeRaceCarControl;

// The start of a brake race: the player revs while the lights count down, and at green the car is off by itself. Too
// few revolutions leave it without grip for a moment, too many let its tyres slip.
class BrakeStartLightsMinigameController : public StartLightsDialog {
public:
    Ref<SceneObject> tachometerArrow;  // its needle, that points down at 0
    Ref<Image> tachometerGreen, tachometerRed;
    // Degrees of the needle: from the idling engine to full grip, and from no slip to the most, where the engine stops.
    Range rpmGripAngles{80, 200}, rpmControlAngles{160, 250};
    Range rpmGreenAngles{160, 200}, rpmRedAngles{250, 280};  // as they are drawn
    float rpmArrowSpeed = 150;                               // degrees a second

    bool IsPlayerReady() override;
    void GoButtonHandler();
    float RpmArrowAngleAnimated() const { return rpmArrowAngleAnimated; }

    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(BrakeStartLightsMinigameController, StartLightsDialog)

private:
    void MoveNeedle();
    Ref<BrakeRaceCarControl> player;
    float rpmArrowAngleDesired = 0, rpmArrowAngleAnimated = 0;
    float rpmDragArrowAngleAnimatedTime = 0;  // of the trembling at the top
};

}  // namespace Game
