#pragma once

#include "engine/scene/Component.h"
#include "game/hub/RaceTypeButtonItemContext.h"

namespace Game {

class ProfileResourcesChangedEvent;

class SelectRaceTypeButtonContext : public RaceTypeContext {
public:
    Property<bool> IsShowMarker;  // a prize waits, or a kind that the player hasn't seen yet
    TYPE_OF(SelectRaceTypeButtonContext, RaceTypeContext)
};

// The kind of race that the hub starts, and the way to choose another one.
class SelectRaceTypeButtonController : public Component {
public:
    void Initialize();
    void UpdateTimer();
    void UpdateMarker();
    void OnClickSelectRaceType();
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(SelectRaceTypeButtonController, Component)

private:
    Ptr<SelectRaceTypeButtonContext> context;
};

}  // namespace Game
