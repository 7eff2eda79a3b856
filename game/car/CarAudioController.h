#pragma once

#include <map>

#include "engine/sound/AudioSource.h"
#include "game/car/CarControl.h"

namespace Game {

class RacePhaseChangedEvent;

// The sounds of the player's car: three loops of its engine, of which one is heard, squealing tyres, and single sounds.
class CarAudioController : public Component {
public:
    static constexpr const char *IDLE = "idle", *LAUNCH = "launch", *RACE = "race";

    float idleTime = 3, idlePitchMin = 1, idlePitchMax = 1;
    float launchTime = 1, launchPitchMin = 0.5f, launchPitchMax = 1.2f;
    float tireVolumeMin = 0.75f, tireVolumeMax = 1;
    float pitchMin = 0.3f, pitchMax = 1.8f;

    void Init(const Ptr<Car>& car, CarControl& controlComp);
    void SwitchEngineSound(const std::string& key);
    void SetEnginePitch(float pitch);
    void PlayTire() { PlaySound(*tire); }
    void StopTire() { tire->Stop(); }
    void SetTireVolume(float volume) { tire->volume = volume; }
    // From the green light to the finish.
    void PlayGear() { PlayInRace(*gear); }
    void PlayBorderCrash() { PlayInRace(*crash); }
    void PlayNitro() { PlayInRace(*nitro); }
    bool Muted = false;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CarAudioController, Component)

private:
    AudioSource& AddSource(const char* clip, bool loop);
    void PlaySound(AudioSource& source);
    void PlayInRace(AudioSource& source);
    bool IsMuted() const;
    void UpdateEngine();
    void UpdateRaceEngine(AudioSource& engine, bool glides);
    void UpdateTyres();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    Task<> Idle();

    Ref<CarControl> controlComp;
    std::map<std::string, Ref<AudioSource>> engineSource;
    Ref<AudioSource> tire, gear, crash, nitro;
    std::string engineSoundKey;
    float rpm = 0;
    bool engineRaceSimulation = false, engineSteadySimulationRace = false, tyreRaceSimulation = false;
    bool isOver = false;  // the engine is off, whatever is still going on with the car
};

}  // namespace Game
