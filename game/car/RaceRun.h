#pragma once

#include "engine/core/List.h"
#include "engine/core/Pointers.h"
#include "game/car/RacePhase.h"

namespace Game {

class BotCar;
class Car;
class Trajectory;
struct RaceData;

// Whatever runs a race, as its cars, its cameras and its effects see it. A component of the race's scene implements it.
class RaceRun {
public:
    static RaceRun* Current();  // the one enabled last; none in menus

    virtual const RaceData& Description() const = 0;  // type, start, goal, origin, members
    virtual Ptr<Car> Player() const = 0;
    virtual const List<Ptr<BotCar>>& Rivals() const;              // none, unless a race has some
    virtual const Trajectory* Centre() const { return nullptr; }  // of the road; none where there is no road
    virtual const Trajectory* Bumps() const { return nullptr; }   // how rough the road is; none: it is flat
    virtual float FinishTime() const { return 1; }                // of the finish line, on the centre line
    virtual void HideTraffic() {}
    virtual float TrackTime() const = 0;  // seconds since the green light
    virtual void Finish(Car& car) = 0;    // it is through: its time, its place, the phase
    virtual bool IsWon() const = 0;

    RacePhase Phase() const { return phase; }
    bool IsDecided() const { return phase >= RacePhase::FinishStarted && phase <= RacePhase::AfterFinish; }
    // Tells everybody, when it really changes. Set while another one is being told, it waits until all have heard that.
    void SetPhase(RacePhase next);
    void Pause();
    void Unpause();

protected:
    ~RaceRun() = default;
    // For the component that implements it.
    void Enter();  // when it is enabled
    void Leave();  // when it is disabled; back to Init, and nobody is told

private:
    RacePhase phase = RacePhase::Init;
    List<RacePhase> waiting;
    bool isTelling = false;
};

}  // namespace Game
