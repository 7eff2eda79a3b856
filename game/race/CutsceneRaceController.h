#pragma once

#include <typeinfo>

#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "game/race/CutsceneRaceModule.h"

namespace Game {

class RacePhaseChangedEvent;

// Stages a race: with its phases it moves the camera from shot to shot, starts what the player's car does by itself,
// opens the start's minigames and sets the phases that follow.
class CutsceneRaceController : public Component {
public:
    template <class Step>
    void SetActiveModule() {
        StopCurrentModule();
        for (auto& module : modules)
            if (const CutsceneRaceModule& step = *module; typeid(step) == typeid(Step)) currentModule = module;
        Ptr<CutsceneRaceModule>(currentModule)->Start();  // may lead to the next step at once
    }
    void StopCurrentModule();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CutsceneRaceController, Component)

private:
    void OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event);
    void ChooseStart();
    List<Ptr<CutsceneRaceModule>> modules;
    Ptr<CutsceneRaceModule> currentModule;
};

}  // namespace Game
