#include "game/race/AudioControllerBehaviourRace.h"

#include "game/car/CarControl.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(AudioControllerBehaviourRace)

void AudioControllerBehaviourRace::Create(CarControl& carControl) {
    Stop();
    AudioController::Instance()->Object().Add<AudioControllerBehaviourRace>().controlComp = carControl;
}
void AudioControllerBehaviourRace::Stop() {
    if (!AudioController::IsInstantiated()) return;
    AudioController::Instance()->StopPlay(sound);
    if (auto* running = AudioController::Instance()->Find<AudioControllerBehaviourRace>()) Destroy(*running);
}

void AudioControllerBehaviourRace::OnStart() {
    AudioController::Instance()->StartPlay(true, sound, true);
    OnFrame();  // or it blows at full strength until the next frame
}
void AudioControllerBehaviourRace::OnFrame() {
    if (controlComp) AudioController::Instance()->SetVolume(sound, Clamp01(controlComp->Speed() / maxSpeed));
}

}  // namespace Game
