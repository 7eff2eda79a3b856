#include <chrono>
#include <cmath>
#include <cstdio>
#include <thread>

#include "engine/core/Time.h"
#include "engine/sound/SoundDevice.h"
#include "game/car/Car.h"
#include "game/car/CarAudioController.h"
#include "game/car/CarDamage.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {
float Loudness(float seconds) {
    double sum = 0;
    auto samples = SoundDevice::Listen(seconds);
    for (float sample : samples) sum += sample * sample;
    return 10 * static_cast<float>(std::log10(sum / static_cast<double>(samples.size()) + 1e-9));
}
}  // namespace

void PrintSound(int) {
    NewPlayer player;
    UiController::Instance()->ShowScreen(ScreenType::Map);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); });
    GameRun::Wait(5);
    std::this_thread::sleep_for(std::chrono::seconds(1));  // music comes from another thread
    GameRun::Wait(1);
    float menu = 0;
    constexpr int Parts = 10;  // the music has quiet bars
    for (int i = 0; i < Parts; ++i) {
        menu += Loudness(2) / Parts;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        GameRun::Wait(0.1f);
    }
    auto description = RaceGenerators::GenerateDebugRace(
        "saltmere_1", UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile), {});
    description->StartType = RaceStartType::Moving;
    RaceController& race = Begin(description);
    auto& car = *race.PlayerCar();
    Advance(12);
    float driving = Loudness(1);
    auto& sounds = *car.sceneObject->FindInChildren<CarAudioController>();
    sounds.Muted = true;
    Advance(0.1f);
    float around = Loudness(4);  // music and wind
    sounds.Muted = false;
    Advance(0.5f);
    std::printf("  menu %.1f dB, driving %.1f dB, all but the car %.1f dB\n", menu, driving, around);
    car.controlComp->GetCarModifier<NitroCarModifier>()->RestoreFull();
    car.controlComp->ActivateNitro();
    Advance(0.08f);
    float nitro = Loudness(0.6f);
    Advance(6);
    car.Dispatch(car.controlComp->CanDriftLeft ? EventTypeConstants::DRIFT_LEFT : EventTypeConstants::DRIFT_RIGHT);
    Advance(0.8f);
    float drift = Loudness(0.3f);
    Advance(4);
    car.Dispatch(PlayerCarDamageEvent(0));
    Advance(0.04f);
    float crash = Loudness(0.3f);
    std::printf("  over driving: nitro %+.1f dB, drift %+.1f dB, crash %+.1f dB\n", nitro - driving, drift - driving,
                crash - driving);
}

}  // namespace Figures
