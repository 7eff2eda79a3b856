#pragma once

#include "engine/scene/Component.h"
#include "game/car/Trajectory.h"

namespace Game {

// Draws road lines where they lie.
class TrajectoryProjector : public Component {
public:
    List<TrajectoryInfo> trajectoryInfos;
    bool IsDrawTrajectories = true;
    const List<Ptr<Trajectory>>& Trajectories() const { return trajectories; }

    void LoadTrajectories();
    void Clear();

    static TrajectoryProjector* Shown();  // none while it is off
    static void Switch();                 // of the road that is being raced
    TYPE_OF(TrajectoryProjector, Component)

private:
    void Draw(const Trajectory& line);
    List<Ptr<Trajectory>> trajectories;
};

}  // namespace Game
