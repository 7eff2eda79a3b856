#include "engine/input/Keys.h"
#include "game/car/CarControl.h"
#include "game/car/CarInput.h"
#include "game/car/RaceRun.h"
#include "game/frame/EventManager.h"

// For who builds the game: the keypad drives, and is recorded for replays.
namespace Game {

void KeyboardDebugInputModule::Update() {
    isDriftLeft = Keys::WentDown(Key::Keypad1);
    isDriftRight = Keys::WentDown(Key::Keypad3);
    isNitro = Keys::WentDown(Key::Keypad8);
    if (Keys::WentDown(Key::Keypad4)) steering = -1;
    if (Keys::WentUp(Key::Keypad4)) steering = 0;
    if (Keys::WentDown(Key::Keypad6)) steering = 1;
    if (Keys::WentUp(Key::Keypad6)) steering = 0;
}

void KeyboardDebugInputModule::Reset() {
    if (Keys::IsHeld(Key::Keypad4)) steering = -1;
    if (Keys::IsHeld(Key::Keypad6)) steering = 1;
}

void CarInputFlexible::UpdateDebugKeys() {
    float before = debugKeys.steering;
    debugKeys.Update();
    if (debugKeys.steering != 0 || before != 0) steering = debugKeys.steering;
    isNitro = isNitro || debugKeys.isNitro;
    isDriftLeft = isDriftLeft || debugKeys.isDriftLeft;
    isDriftRight = isDriftRight || debugKeys.isDriftRight;
    RecordActions();
}

void CarInputFlexible::RecordActions() const {
    static constexpr struct {
        Engine::Key key;
        bool isDown;
        CarAction action;
    } Recorded[] = {
        {Engine::Key::Keypad4, true, CarAction::DownLeft},     {Engine::Key::Keypad4, false, CarAction::UpLeft},
        {Engine::Key::Keypad6, true, CarAction::DownRight},    {Engine::Key::Keypad6, false, CarAction::UpRight},
        {Engine::Key::Keypad8, true, CarAction::TapNitro},     {Engine::Key::Keypad3, true, CarAction::TapDriftRight},
        {Engine::Key::Keypad1, true, CarAction::TapDriftLeft}, {Engine::Key::G, true, CarAction::TapGodModeOff}};
    const RaceRun* race = RaceRun::Current();
    if (HasReplay() || !race || (race->Phase() != RacePhase::Go && race->Phase() != RacePhase::StartAnimation)) return;
    for (auto& row : Recorded)
        if (row.isDown ? Keys::WentDown(row.key) : Keys::WentUp(row.key))
            EventManager::DispatchEvent(RaceActionRecordEvent(row.action, carControl->trackProgressTime));
}

}  // namespace Game
