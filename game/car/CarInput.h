#pragma once

#include "engine/scene/Component.h"
#include "game/car/CarInputModule.h"
#include "game/car/RaceActionData.h"
#include "game/data/GameSettings.h"

namespace Game {

class Car;
class CarControl;
class SetActiveInputEvent;

// What a car's driver wants, whoever that is. Every frame it is handed to the car's control.
class CarInput : public Component {
public:
    bool isNitro = false, isDriftLeft = false, isDriftRight = false;  // asked for once
    float steering = 0;                                               // -1 is left
    bool isLeft() const { return steering < 0; }
    bool isRight() const { return steering > 0; }

    virtual void Init(const Ptr<Car>& car);
    virtual void UpdateInput() {}
    virtual void ApplyInput();
    virtual void IgnoreFingers(bool /*isLeft*/) {}  // that steer to this side, until they are lifted
    void AskForDrift();                             // one gesture for both sides: the road decides, else the wheel

    // A replay does something at a place of the road; from the start signal on, when the race begins standing.
    void LoadReplay(const std::string& replayPath);  // none when there is no such file
    void ResetReplay();
    void UpdateReplay();
    bool HasReplay() const { return !defaultRaceActionRecords.empty(); }

    TYPE_OF(CarInput, Component)

protected:
    Weak<Car> car;
    Ref<CarControl> carControl;

private:
    void Play(CarAction action);
    List<RaceActionData> defaultRaceActionRecords;
    size_t played = 0;
};

// The driver of a rival.
class ReplayInput : public CarInput {
public:
    void OnFrame() override;
    TYPE_OF(ReplayInput, CarInput)
};

// The player, by the way of steering that the settings say. The buttons of the race and its joystick write here too.
class CarInputFlexible : public CarInput {
public:
    void Init(const Ptr<Car>& car) override;
    void UpdateInput() override;
    void ApplyInput() override;
    void IgnoreFingers(bool isLeft) override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CarInputFlexible, CarInput)

private:
    Ptr<CarInputModule> SwitchInputBySettingsType();
    void OnSetActive(const SetActiveInputEvent& event);
    void OnIgnoreSteering();
    void OnDriftFinished();
    void UpdateTouches();
    void UpdateKeys();
    void UpdateDebugKeys();      // CarInputDebug.cpp
    void RecordActions() const;  // tells each action of the keypad with its place on the road

    bool enableInput = false;
    Ptr<CarInputModule> currentInputModule;
    CarInputMode currentInputMode = CarInputMode::TouchFull;
    StandaloneInputModule keys;
    KeyboardDebugInputModule debugKeys;
    bool areKeysSteering = false;
};

}  // namespace Game
