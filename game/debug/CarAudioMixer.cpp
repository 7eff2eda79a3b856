#include "game/debug/CarAudioMixer.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/core/Time.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(CarEngineSound, soundName, minimumRPM, naturalRPM, maximumRPM, volumeByRPM)
FIELDS(CarEngineSoundsAsset, sounds)
FIELDS(CarAudioMixer)
HANDLERS(CarAudioMixer, Play, Pause, Stop, ToForward, ToStand, ToBackward)

float CarAudioMixer::Of(const std::array<float, 7>& table, int gear) {
    return table[std::min(static_cast<size_t>(gear), table.size() - 1)];
}

void CarAudioMixer::OnStart() {
    for (CarEngineSound& layer : asset.sounds) {
        layer.Source = Object().Add<AudioSource>();
        layer.Source->clip = ResourcesManager::Load<AudioClip>("Sounds/{0}", layer.soundName);
        layer.Source->volume = 0;
        layer.Source->loop = true;
    }
}

void CarAudioMixer::Play() {
    PlaybackMode = Game::PlaybackMode::Playing;
    for (CarEngineSound& layer : asset.sounds) layer.Source->Play();
}
void CarAudioMixer::Pause() {
    PlaybackMode = Game::PlaybackMode::Paused;
    for (CarEngineSound& layer : asset.sounds) layer.Source->Pause();
}
void CarAudioMixer::Stop() {
    PlaybackMode = Game::PlaybackMode::Stopped;
    speed = 0;
    for (CarEngineSound& layer : asset.sounds) layer.Source->Stop();
}

void CarAudioMixer::RecalculateCoefs() {
    if (carParams) carParams->Recalculate(powerCoef, 1, 1, gearboxTimeCoef, weightCoef);
}

void CarAudioMixer::OnFixedStep() {
    gearChangeTimeout = std::max(gearChangeTimeout - Time::Delta(), 0.f);
    if (carParams) {
        Shift();
        if (PlaybackMode == Game::PlaybackMode::Playing && PlaybackSideType != Game::PlaybackSideType::Stand) Drive();
    }
    for (CarEngineSound& layer : asset.sounds) {
        layer.Source->volume =
            layer.volumeByRPM.Evaluate((RPM - layer.minimumRPM) / (layer.maximumRPM - layer.minimumRPM));
        layer.Source->pitch = RPM / layer.naturalRPM;
    }
}

void CarAudioMixer::Shift() {
    const List<Gear>& gears = carParams->transmission->gears;
    if (gearChangeTimeout > 0) return;
    if (currentGearIndex + 1 < gears.Count() && gears[static_cast<size_t>(currentGearIndex) + 1].MinSpeed < speed) {
        ++currentGearIndex;
        gearChangeTimeout = carParams->gearboxTime;
    } else if (currentGearIndex > 0 && gears[static_cast<size_t>(currentGearIndex)].MinSpeed > speed)
        --currentGearIndex;
}

void CarAudioMixer::Drive() {
    if (gearChangeTimeout > 0) {  // falls from the last gear's top
        RPM = Lerp(MinRPM(), Of(GEAR_RPM_SOUND_MAX, currentGearIndex - 1), gearChangeTimeout / carParams->gearboxTime);
        return;
    }
    const Gear& gear = carParams->transmission->gears[static_cast<size_t>(currentGearIndex)];
    bool isForward = PlaybackSideType == Game::PlaybackSideType::Forward;
    speed += Time::Delta() * (isForward ? gear.MaxAcceleration * carParams->grip : -carParams->maxBraking);
    speed = std::clamp(speed, 0.f, carParams->transmission->MaxSpeed());
    RPM = isForward ? Lerp(MinRPM(), MaxRPM(), InverseLerp(gear.MinSpeed, gear.MaxSpeed, speed))
                    : Lerp(RPM, MinRPM(), Time::Delta() * 2.5f);
}

}  // namespace Game
