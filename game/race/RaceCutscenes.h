#pragma once

#include "game/camera/RaceCameraModule.h"
#include "game/race/CutsceneRaceModule.h"

// The steps of a race, from the grid to the finish.
namespace Game {

class StartLightsDialog;

// The rivals are introduced, then the player rolls to his place; any key skips that.
class CutsceneRaceStartRegular : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;

protected:
    Task<> Play() override;
    virtual void OpenLights();
    virtual Ptr<RaceCameraModule> ShowPlayer();
};

// The one car of a brake race, on its own short track.
class CutsceneRaceStartBrakeRace : public CutsceneRaceStartRegular {
    using CutsceneRaceStartRegular::CutsceneRaceStartRegular;
    Task<> Play() override;
    void OpenLights() override;
    Ptr<RaceCameraModule> ShowPlayer() override;
};

class CutsceneRaceStartMoving : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
};

// Of the tutorial race: everybody drives at once, and the camera looks back.
class CutsceneRaceStartCameraOnTail : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
};

class CutsceneRaceStartBeforeTyreMinigame : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
};

class CutsceneRaceTyreMinigame : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
};

class CutsceneRaceStartLights : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
    Task<> PlayRegular();
    Task<> PlayDrag();
    // When the dialog has closed; or ends it, after a false start.
    Task<> BeginRace(Hold<StartLightsDialog> lights, float uiDelay);
};

class CutsceneRaceFinish : public CutsceneRaceModule {
    using CutsceneRaceModule::CutsceneRaceModule;
    Task<> Play() override;
    Task<> PlayRegular();
    Task<> PlayBrake();
    void Tell(bool isWon);
};

}  // namespace Game
