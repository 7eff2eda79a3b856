#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/sound/AudioSource.h"
#include "game/car/CarParams.h"

namespace Game {

// One loop of an engine, as it was recorded at some revolutions, and how loud it is around them.
struct CarEngineSound {
    std::string soundName;
    float minimumRPM = 0, naturalRPM = 1000, maximumRPM = 8000;
    AnimationCurve volumeByRPM;  // over the way from the minimum, 0, to the maximum, 1
    Ref<AudioSource> Source;     // plays it, and is no data
    CarEngineSound() {}
    TYPE(CarEngineSound)
};

struct CarEngineSoundsAsset {
    List<CarEngineSound> sounds;
    TYPE(CarEngineSoundsAsset)
};

enum class PlaybackMode { Playing, Paused, Stopped };
enum class PlaybackSideType { Forward, Stand, Backward };

// A bench for engines made of layers: runs a car through its gears on the spot, so that its sound can be heard.
class CarAudioMixer : public Component {
public:
    static constexpr std::array<float, 7> GEAR_RPM_SOUND_MIN{2000, 3500, 5000, 5500, 6000, 6500, 7000};
    static constexpr std::array<float, 7> GEAR_RPM_SOUND_MAX{6500, 7000, 7500, 8000, 8000, 8000, 8000};

    CarEngineSoundsAsset asset;
    float powerCoef = 1, gearboxTimeCoef = 1, weightCoef = 1;
    float RPM = 1500, speed = 0;  // m/s
    int currentGearIndex = 0;
    float gearChangeTimeout = 0;  // seconds
    Ptr<CarParams> carParams;     // of the car that is heard; nothing moves without
    Game::PlaybackMode PlaybackMode = Game::PlaybackMode::Stopped;
    Game::PlaybackSideType PlaybackSideType = Game::PlaybackSideType::Stand;

    void Play();
    void Resume() { Play(); }
    void Pause();
    void Stop();
    void ToForward() { PlaybackSideType = Game::PlaybackSideType::Forward; }
    void ToStand() { PlaybackSideType = Game::PlaybackSideType::Stand; }
    void ToBackward() { PlaybackSideType = Game::PlaybackSideType::Backward; }
    void RecalculateCoefs();  // after a coefficient or the car changed

    void OnStart() override;
    void OnFixedStep() override;
    TYPE_OF(CarAudioMixer, Component)

private:
    float MinRPM() const { return Of(GEAR_RPM_SOUND_MIN, currentGearIndex); }
    float MaxRPM() const { return Of(GEAR_RPM_SOUND_MAX, currentGearIndex); }
    static float Of(const std::array<float, 7>& table, int gear);
    void Shift();
    void Drive();
};

}  // namespace Game
