#pragma once

#include <vector>

#include "game/frame/Singleton.h"

namespace Game {

enum class MapSceneManagerItemType {
    MAP,
    CRATES,
    CHAMPIONSHIP,
    CAREER,
    BRAKE_MINIGAME,
    EVENTS,
    MARKET,
    TESTDRIVE,
    DONUTS,
    ARENA,
    TOURNAMENT,
    CROWD_RACES,
    TIME_TRIALS,
    DRAG_RACERS,
    DRIFT_TRAINS,
    GARAGE_UNCLAIMED,
    GARAGE_VIEW,
    GARAGE_EDIT,
    CLAIM,
    DAILY,
    CONTRACTS,
    DONUTS_AUTORACE,
    SCREENSHOT_EDITOR,
    GARAGE_CAR_LEVELUP
};
ENUM(MapSceneManagerItemType)

// Marks an object of the scene "Menu" that only some screens show.
class MapSceneManagerItemController : public Component {
public:
    List<MapSceneManagerItemType> screenTypes;
    TYPE_OF(MapSceneManagerItemController, Component)
};

// All screens around the garage share the scene "Menu"; each one asks for its own set of objects.
class MapSceneManager : public Singleton<MapSceneManager> {
public:
    void PrepareScene(MapSceneManagerItemType type);
    void OnCreated() override;
    TYPE_OF(MapSceneManager, Component)

private:
    std::vector<Ref<MapSceneManagerItemController>> objects;
};

}  // namespace Game
