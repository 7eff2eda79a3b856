#pragma once

#include "engine/draw/Camera.h"
#include "game/camera/RaceCameraConfigAsset.h"
#include "game/camera/RaceCameraModule.h"
#include "game/frame/Singleton.h"
#include "game/rules/RaceTypes.h"

namespace Game {

// The camera of a race. One of its modules at a time says where it stands; after every frame it goes there. Without a
// module it stays.
class RaceCamera : public Singleton<RaceCamera> {
public:
    std::string asset = "Cameras/RaceCamera";         // what its modules go by
    RaceCameraConfigAsset assetDirty;                 // the copy of this race, that tutorials change
    List<float> layerCullDistances = FarthestSeen();  // by layer, in metres; 0: as far as the camera sees
    Ref<CarControl> target;                           // the player's car
    Ptr<RaceCameraRaceSettings> raceSettings;         // how it follows; shared with the modules
    bool IsFollowing = false;

    void Initialize(RaceType raceType);
    void Reset();
    void SwitchRaceSettingsInRace();  // onto the bonnet, and back

    template <class T>
    Ptr<T> GetModule() const {  // throws when there is none of that kind
        for (auto& module : modules)
            if (auto found = Cast<T>(module)) return found;
        ThrowNone(typeid(T));
    }
    template <class T>
    Ptr<T> SetActiveModule() {
        StopCurrentModule();
        auto module = GetModule<T>();
        currentModule = module;
        module->Start();
        return module;
    }
    void StopCurrentModule();
    void SetParameters(Vector3 position, Quaternion rotation, float fov);
    void ApplyParameters();
    float View() const { return fov; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    TYPE_OF(RaceCamera, Component)

private:
    static List<float> FarthestSeen();
    Ptr<RaceCameraRaceSettings> FindSettings(const std::string& name, const std::string& carSize) const;
    std::string CarSize() const;
    void Take(const RaceCameraModule& module);
    void KeepClearOfGauges();
    void BlurRoad();
    void ShowStreaks(float amount);
    List<Ptr<RaceCameraModule>> modules;
    Ptr<RaceCameraModule> currentModule;
    RaceType raceType = RaceType::Regular;
    Vector3 position{0};
    Quaternion rotation = NoRotation;
    float fov = 30;      // degrees, on a plain screen
    float lowered = 0;   // degrees by which it looks further down
    float streaks = -1;  // of the road: 1 at full speed, 0 none, -1 plain grain
};

}  // namespace Game
