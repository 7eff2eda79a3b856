#pragma once

#include <map>
#include <string>

#include "game/car/Trajectory.h"
#include "game/frame/Singleton.h"

namespace Game {

struct RaceData;

// The lines of the road that is being raced: its centre, that everything is measured on, the four lanes that cars drive
// on, and how rough it is.
class TrajectoryController : public Singleton<TrajectoryController> {
public:
    static constexpr const char *CENTER = "center", *JITTER = "jitter";

    void Init(const RaceData& race);
    Ptr<Trajectory> GetLaneTrajectory(const std::string& id);  // loaded once
    void LoadTrajectories();                                   // the four lanes

    const Ptr<Trajectory>& CentralTrajectory() const { return centralTrajectory; }
    const Ptr<Trajectory>& JitterTrajectory() const { return jitterTrajectory; }
    List<Ptr<Trajectory>> LaneTrajectories() const;  // by their names
    float TrackDistance() const { return centralTrajectory->Distance(); }

    // From a place on the centre line to the closest one of a lane, and back. Slow.
    float CentralToTrajectoryTime(float centralTime, const Trajectory& trajectory) const;
    float TrajectoryToCentralTime(float time, const Trajectory& trajectory) const;

    TYPE_OF(TrajectoryController, Component)

private:
    Ptr<Trajectory> LoadTrajectory(const std::string& id, TrajectoryType type) const;
    std::string scene, trackId;
    Ptr<Trajectory> centralTrajectory, jitterTrajectory;
    std::map<std::string, Ptr<Trajectory>> lanes;
};

}  // namespace Game
