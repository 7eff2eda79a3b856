#pragma once

#include "game/car/TrafficCarControl.h"
#include "game/frame/Singleton.h"
#include "game/rules/RaceData.h"

namespace Game {

class TrafficController : public Singleton<TrafficController> {
public:
    void Init(const RaceData& race);  // nothing for a race without traffic
    void Reset();
    void HideAllTraffic();
    TYPE_OF(TrafficController, Component)

private:
    List<Ref<TrafficCarControl>> trafficList;
};

}  // namespace Game
