#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/race/RaceHudController.h"

namespace Game {

class RaceDragContext : public RaceHudContext {
public:
    Property<bool> TransmissionUpButton, TransmissionDownButton;
    Property<bool> IsTimeToShift;   // the needle has reached the green zone
    Property<bool> IsShiftTouched;  // by the button with the arrow; the arrow key is nitro
    Property<std::string> ShiftText;
    Property<int> GearIndex;  // from 1
    Property<int> Speed;
    Property<bool> IsPlace;                                                 // there is somebody to be compared with
    Property<bool> Lane1Visible, Lane2Visible, Lane3Visible, Lane4Visible;  // a car drives there
    Property<float> ProgressL1, ProgressL2, ProgressL3, ProgressL4;         // of the car on that lane
    TYPE_OF(RaceDragContext, RaceHudContext)
};

// A race of gears: the player shifts, and has nitro once.
class RaceDragController : public RaceHudController {
public:
    Ref<TachometerController> tachometer;
    Ref<Image> tachometerGreen, tachometerYellow, tachometerRed;  // when to shift
    Ref<CanvasGroup> content;
    Ref<Button> nitroButton;
    List<Ref<Image>> laneCars;  // marks on the lanes' bars; the player's stands out

    void OnChangeTransmissionPlusClick();
    void OnChangeTransmissionMinusClick();
    void OnActivateNitro();
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    TYPE_OF(RaceDragController, RaceHudController)

protected:
    void OnRaceUiShowHandler() override {}  // it comes with the green light

private:
    void OnStartLightsGoHandler();
    static Range GreenZone(int gear);  // on the dial, degrees
    void ShowZones();
    void ShowRanking();
    void ShiftByKeys();
    Task<> Appear();
    Task<> Nitro();
    void OnNitro();

    Ptr<RaceDragContext> drag;
    InputMeans shiftsBy = InputMeans::Fingers;
    Ref<CarControl> lanes[4];
    Ref<ProgressBar> nitroBar;
};

}  // namespace Game
