#pragma once

#include "game/frame/Singleton.h"
#include "game/race/TriggersData.h"

namespace Game {

class Trajectory;

// Puts the road's triggers in their places when a race is set up, with what lies on the road for this race.
class TriggersController : public Singleton<TriggersController> {
public:
    TriggersData triggersData;
    void Init(const RaceData& race);
    void Reset();  // what was taken is there again
    TYPE_OF(TriggersController, Component)

private:
    SceneObject& Place(const std::string& name, const char* tag, const Trajectory& line, const RoadTrigger& trigger,
                       Vector3 offset = Vector3(0));
    template <class T, class Record>
    T& Add(const char* name, int index, const char* tag, const Record& record, Vector3 offset = Vector3(0));
    void AddFinish();
    void AddZones(const RaceData& race);
    void AddPrizes(const RaceData& race);
    void AddNitroLanes(const RaceData& race);
    void AddCheckpoints(const RaceData& race);
    void SwitchBorders(const std::string& road);  // a scene holds those of all its roads
    List<Ref<SceneObject>> triggersList;          // back after a reset
};

}  // namespace Game
