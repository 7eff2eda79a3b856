#pragma once

#include "game/race/PrerenderRaceCarPlaceController.h"

namespace Game {

// Arranges the pictures that introduce races: spawns the cars of a set-up where they stand, shows them through its
// camera, reads back what was moved, and saves all set-ups into the game's content.
class PrerenderEditorController : public Component {
public:
    Ref<PrerenderRaceCarPlaceController> prerender;  // takes the pictures
    int prerenderEditIndex = 0;                      // the set-up that is edited
    PrerenderSpawnerDataAsset assetTemporary;        // what is edited; the game's own changes with SaveData

    PrerenderSpawnerData& Edited() { return assetTemporary.prerenders[prerenderEditIndex]; }
    void Load();
    void Activate();  // the hub and its timed jobs rest; they go on when this object is destroyed
    void SpawnObjects(const RaceData& race, const PrerenderSpawnerData& setup);
    void RespawnAdditionalObjects(const PrerenderSpawnerData& setup);
    void UpdateCamera(const PrerenderSpawnerData& setup);
    void UpdateData(PrerenderSpawnerData& setup) const;  // from what stands there now
    void SaveData() const;
    void ShowScreenshot(const Ptr<Texture>& picture);  // over everything, until it is pressed
    void OnCloseScreenshotClick();
    void Clean();

    void OnCreated() override { Load(); }
    void OnFrame() override;
    void OnDestroyed() override;
    TYPE_OF(PrerenderEditorController, Component)

private:
    Ref<SceneObject> additionalObjectsParent, canvasGo;
    bool active = false;
};

}  // namespace Game
