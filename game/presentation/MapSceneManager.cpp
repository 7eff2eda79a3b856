#include "game/presentation/MapSceneManager.h"

#include <algorithm>

namespace Game {

ENUM_VALUES(MapSceneManagerItemType, MAP, CRATES, CHAMPIONSHIP, CAREER, BRAKE_MINIGAME, EVENTS, MARKET, TESTDRIVE,
            DONUTS, ARENA, TOURNAMENT, CROWD_RACES, TIME_TRIALS, DRAG_RACERS, DRIFT_TRAINS, GARAGE_UNCLAIMED,
            GARAGE_VIEW, GARAGE_EDIT, CLAIM, DAILY, CONTRACTS, DONUTS_AUTORACE, SCREENSHOT_EDITOR, GARAGE_CAR_LEVELUP)
FIELDS(MapSceneManagerItemController, screenTypes)
FIELDS(MapSceneManager)

void MapSceneManager::OnCreated() {
    Singleton::OnCreated();
    for (auto* item : Scenes::FindAll<MapSceneManagerItemController>()) objects.emplace_back(item);
}

void MapSceneManager::PrepareScene(MapSceneManagerItemType type) {
    // All that go first, so that no two cameras or lights are there at a time.
    for (bool isShown : {false, true})
        for (auto& item : objects)
            if (item && (std::ranges::count(item->screenTypes, type) > 0) == isShown) item->Object().SetActive(isShown);
}

}  // namespace Game
