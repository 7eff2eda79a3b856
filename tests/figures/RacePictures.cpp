#include <epoxy/gl.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/core/TextTools.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraView.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/SettingsManager.h"
#include "game/rules/DebugRace.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// Four cars in traffic, as a street race begins, with everybody on his lane.
Ptr<RaceData> StreetRace(const std::string& road, TimesOfDayTypes hour) {
    DebugRaceData setup = DefaultDebugRace();
    setup.trackId = road;
    setup.timesOfDayType = hour;
    setup.raceStartType = RaceStartType::Moving;
    setup.trafficVariant = "all_lanes_02";
    setup.members[0].LaneNum = "lane_3";
    constexpr struct {
        const char *lane, *replay;
        float ahead;
    } Rivals[] = {{"lane_4", "lane_4_to_34_00", 0.003f},
                  {"lane_3", "lane_3_to_34_00", 0.008f},
                  {"lane_2", "lane_2_to_all_00", 0.005f}};
    for (int i = 0; i < 3; ++i) {
        setup.members[i + 1].LaneNum = Rivals[i].lane;
        setup.members[i + 1].Replay = Rivals[i].replay;
        setup.members[i + 1].TimeOffset = Rivals[i].ahead;
    }
    return BuildDebugRace(setup, UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile));
}

RaceController& Show(const Ptr<RaceData>& description, float seconds) {
    Window::Resize(160, 90);
    RaceController& race = Begin(description);
    Driver driver = GoodDriver();
    for (float time = 0; time < seconds; time += 0.04f) {
        driver(race);
        Loop::Advance(0.04f);
    }
    Camera::Main()->layers = 0xFFFFFFDF;
    Window::Resize(1280, 720);
    Loop::Advance(0.02f, 3);
    return race;
}

rusage Used(int whose) {
    rusage used{};
    getrusage(whose, &used);
    return used;
}

double ProcessorTime(int whose) {
    rusage used = Used(whose);
    return static_cast<double>(used.ru_utime.tv_sec + used.ru_stime.tv_sec) * 1e3 +
           static_cast<double>(used.ru_utime.tv_usec + used.ru_stime.tv_usec) / 1e3;
}

// The middle frame tells most: others on the machine make some of them longer.
void Measure(const std::string& what) {
    constexpr int Frames = 120;
    std::vector<double> times;
    long faults = Used(RUSAGE_SELF).ru_minflt;
    double all = ProcessorTime(RUSAGE_SELF), main = ProcessorTime(RUSAGE_THREAD);
    for (int i = 0; i < Frames; ++i) {
        double begun = Device::SecondsSinceStart();
        Loop::Advance(1 / 60.f);
        glFinish();
        times.push_back((Device::SecondsSinceStart() - begun) * 1e3);
    }
    std::ranges::sort(times);
    std::printf(
        "  %-28s %5.1f ms a frame (%.1f to %.1f), of processors %5.1f, %4.1f on the main thread, %ld pages "
        "fetched, %d triangles\n",
        what.c_str(), times[Frames / 2], times[Frames / 10], times[Frames * 9 / 10],
        (ProcessorTime(RUSAGE_SELF) - all) / Frames, (ProcessorTime(RUSAGE_THREAD) - main) / Frames,
        (Used(RUSAGE_SELF).ru_minflt - faults) / Frames, SceneRenderer::Triangles());
    std::fflush(stdout);
}

constexpr struct {
    const char* name;
    TimesOfDayTypes hour;
} Hours[] = {{"day", TimesOfDayTypes::Day}, {"evening", TimesOfDayTypes::Evening}, {"night", TimesOfDayTypes::Night}};

}  // namespace

void PrintFrames(int) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    Quality::SetFrameRate(999);
    for (const char* road : {"saltmere_1", "saltmere_2", "highfell_1"})
        for (auto& hour : Hours) {
            Show(StreetRace(road, hour.hour), 6);
            Measure(std::string(road) + ", " + hour.name);
        }
}

void PrintPictures(int seconds) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    const std::string folder = "build/pictures/roads/";
    std::filesystem::create_directories(folder);
    for (const char* road : {"saltmere_1", "saltmere_2", "highfell_1"})
        for (auto& hour : Hours) {
            Show(StreetRace(road, hour.hour), static_cast<float>(seconds ? seconds : 6));
            std::string path = folder + road + "-" + hour.name + ".png";
            Png::Save(*Screen::Picture()->ReadBack(), path);
            std::printf("  %s\n", path.c_str());
        }
}

}  // namespace Figures
