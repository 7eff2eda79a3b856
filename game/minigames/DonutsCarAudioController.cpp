#include "game/minigames/DonutsCarAudioController.h"

#include "engine/core/Time.h"
#include "game/car/RacePhase.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/minigames/DonutsCamera.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(DonutsCarAudioController)

AudioSource& DonutsCarAudioController::Loop(const char* clip) {
    auto& source = Object().Add<AudioSource>();
    source.clip = ResourcesManager::Load<AudioClip>("Sounds/{0}", clip);
    source.loop = true;
    source.volume = 0;
    source.maxDistance = 300;
    source.spatialBlend = 0.75f;
    source.Play();
    return source;
}

void DonutsCarAudioController::Init(DonutsCarControl& control) { carControl = control; }

void DonutsCarAudioController::OnCreated() {
    idle = Loop("V8A_idle");
    race = Loop("V8A_4k_on");
    tire = Loop("tire_squeal");
}

void DonutsCarAudioController::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &DonutsCarAudioController::OnPhaseChanged);
    ListenFromCamera(true);
}
void DonutsCarAudioController::OnDisabled() { ListenFromCamera(false); }

void DonutsCarAudioController::ListenFromCamera(bool value) {
    if (AudioController::IsInstantiated()) AudioController::Instance()->AudioListenerSetActive(!value);
    auto* minigame = DonutsMinigameController::IsInstantiated() ? DonutsMinigameController::Instance() : nullptr;
    if (minigame && minigame->donutsCamera) minigame->donutsCamera->audioListener->SetEnabled(value);
}

void DonutsCarAudioController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    bool isRacing = event.Phase == RacePhase::StartAnimation || event.Phase == RacePhase::Go;
    race->volume = isRacing ? 1 : 0;
    idle->volume = isRacing ? 0 : 1;
}

void DonutsCarAudioController::OnFrame() {
    using Control = DonutsDrive;
    const DonutsDrive& drive = carControl->drive;
    float needle = drive.tachometerAngle;
    race->pitch = Lerp(0.6f, 2.5f, InverseLerp(Control::TACHOMETER_ANGLE_MIN, Control::TACHOMETER_ANGLE_MAX, needle));
    bool isSquealing = needle > drive.speedRangeIncrease.min;
    tire->volume = Clamp01(tire->volume + (isSquealing ? 1.f : -1.f) * Time::Delta());
}

}  // namespace Game
