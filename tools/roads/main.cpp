#include <filesystem>
#include <iostream>
#include <string>

#include "tools/roads/Land.h"
#include "tools/roads/Replays.h"
#include "tools/roads/RoadDocuments.h"
#include "tools/roads/Skies.h"
#include "tools/roads/Stage.h"
#include "tools/roads/Things.h"
#include "tools/roads/Town.h"
#include "tools/roads/TrackFiles.h"

using namespace Tools;

namespace {

void MakeRoad(const std::string& source, const std::string& lights) {
    RoadPlan plan = RoadPlan::Load(source);
    RoadLine line(plan);
    std::string track = "Trajectories/" + plan.scene + "/" + plan.road, models = "Models/Roads/" + plan.scene;
    std::filesystem::create_directories(track);
    std::filesystem::create_directories(models);
    WriteTrackFiles(plan, line, track);
    std::string replays = "Replays/" + plan.scene + "/" + plan.road;
    std::filesystem::create_directories(replays);
    WriteReplays(plan, replays);
    WriteRoadDocuments(plan);

    LandShape land(plan, line);
    Scenery scenery(line, lights);
    AddRoadSurface(scenery, plan, line, land);
    AddBarriers(scenery, line, land);
    AddGround(scenery, line, land);
    Furnish(scenery, plan, line, land);
    scenery.LightUp();
    std::filesystem::create_directories("Textures/Roads");
    scenery.shadows.Paint(line, "Textures/Roads/" + plan.road + ".png");
    scenery.ToModel().Save(models + "/" + plan.road + ".glb");
    FarLand(line, land).Save(models + "/" + plan.road + "_land.glb");
    Walls(line, plan.road).Save(models + "/" + plan.road + "_walls.glb");
}

}  // namespace

// make-roads road <plan.json> <folder of the light presets>     all files of one road, below the current folder
// make-roads sky <light.json>     the six pictures of a sky
// make-roads noise                the noise that surfaces are roughened with
// make-roads stage                the halls and places of the menu
// make-roads things               traffic, obstacles and prizes
int main(int count, char** arguments) {
    auto argument = [&](int i) { return std::string(count > i ? arguments[i] : ""); };
    std::string what = argument(1), source = argument(2);
    try {
        if (what == "road") return MakeRoad(source, argument(3)), 0;
        if (what == "sky") return MakeSky(source), 0;
        if (what == "noise") return MakeNoise(), 0;
        if (what == "stage") return MakeStage(), 0;
        if (what == "things") return MakeThings(), 0;
        std::cerr << "make-roads road|sky|noise|stage|things [source]\n";
    } catch (const std::exception& error) {
        std::cerr << "make-roads: " << source << (source.empty() ? "" : ": ") << error.what() << "\n";
    }
    return 1;
}
