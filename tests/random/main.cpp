#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <new>
#include <random>

#include "engine/core/Time.h"
#include "engine/files/DataFolder.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"
#include "game/data/GlobalSettings.h"
#include "tests/random/RandomPlayer.h"
#include "tests/random/StrangeSave.h"

// The graphics driver leaves some memory behind.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libEGL_mesa\n";
}

namespace {

constexpr const char* Help = R"(Plays the game without any sense, in run after run, and tells what goes wrong.

  --steps N           20000 unless given
  --seed N            1 unless given; the same seed begins the same way
  --data FOLDER       of the player's files; goes on with what is there. A fresh one unless given
  --level N           a new player has it at once, and as much of everything else
  --pictures FOLDER   one picture of each fault
  --hours             all in one run, without an end in between; every 500 steps it tells how much memory is in use
  --strange SAVE      each run begins with this save, one value of it changed to what nobody expects; the seed is the
                      number of the first change

Each run ends by a kill or as a closed window does; the next one must find everything, also with a later version of the
game, or with a clock that is ahead or behind for two starts. Ends with 1 when there was a fault. It means most in a
build with the checkers.
)";

std::string MemoryInUse() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return std::to_string(resident * sysconf(_SC_PAGESIZE) / (1 << 20)) + " MB after " +
           std::to_string(static_cast<int>(Engine::Time::Game() / 60)) + " minutes of play";
}

struct Shared {
    std::atomic<int> steps = 0, faults = 0;
};
Shared& shared = *new (mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Shared;

constexpr int NoMore = 7;  // strange values

void Run(RandomPlayer::Options options, int steps, const std::string& save) {
    Engine::Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
    Engine::SoundDevice::BeSilent();
    std::string change;
    if (!save.empty()) {
        Engine::DataFolder::Set(options.folder);
        Game::GlobalSettings::Initialize(options.folder);
        change = StrangeSave::Make(save, static_cast<int>(options.seed));
        if (change.empty()) std::_Exit(NoMore);
        std::cout << "change " << options.seed << ": " << change << std::endl;
        change = " (" + change + ")";
        options.isStrange = true;
    }
    options.onStep = [isLong = options.isLong] {
        if (++shared.steps % 500 == 0 && isLong) std::cout << shared.steps << " steps: " << MemoryInUse() << std::endl;
    };
    options.onFault = [seed = options.seed, change](const std::string& text) {
        ++shared.faults;
        std::cout << "step " << shared.steps << ", run " << seed << change << ": " << text << std::endl;
    };
    RandomPlayer player(options);
    player.Play(steps);
    player.Quit();
    std::fflush(nullptr);
    std::_Exit(0);
}

// The end of one run. A checker's report or a crash ends it with something else than 0.
int Wait(pid_t run, bool kills, double seconds) {
    int status = 0;
    auto begin = std::chrono::steady_clock::now();
    while (waitpid(run, &status, WNOHANG) == 0) {
        std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
        if (kills && time.count() > seconds) kill(run, SIGKILL);
        usleep(20000);
    }
    if (status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL && kills)) return 0;
    if (WIFEXITED(status) && WEXITSTATUS(status) == NoMore) return NoMore;
    ++shared.faults;
    std::cout << "step " << shared.steps << ": the process ended with " << status << std::endl;
    return 0;
}

int PlayStrange(RandomPlayer::Options options, int steps, const std::string& save) {
    constexpr int Length = 40;
    for (; shared.steps < steps; ++options.seed) {
        pid_t run = fork();
        if (run == 0) Run(options, Length, save);
        if (Wait(run, false, 0) == NoMore) break;
    }
    std::cout << "up to change " << options.seed << ": " << shared.steps << " steps, " << shared.faults << " faults"
              << std::endl;
    return shared.faults > 0;
}

}  // namespace

int main(int count, char** arguments) {
    int steps = 20000;
    std::string save;
    RandomPlayer::Options options;
    options.folder = (std::filesystem::temp_directory_path() / ("random-player-" + std::to_string(getpid()))).string();
    for (int i = 1; i < count; i += 2) {
        std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        const bool isNumber =
            !value.empty() && value.size() < 10 && value.find_first_not_of("0123456789") == value.npos;
        if (name == "--hours")
            options.isLong = true, --i;  // takes no value
        else if (name == "--steps" && isNumber)
            steps = std::stoi(value);
        else if (name == "--seed" && isNumber)
            options.seed = static_cast<unsigned>(std::stoul(value));
        else if (name == "--level" && isNumber)
            options.level = std::stoi(value);
        else if (name == "--data" && !value.empty())
            options.folder = value;
        else if (name == "--pictures" && !value.empty())
            options.pictures = std::filesystem::absolute(value);
        else if (name == "--strange" && !value.empty())
            save = std::filesystem::absolute(value);
        else {
            std::cout << Help;
            return name == "--help" ? 0 : 2;
        }
    }
    if (!save.empty()) return PlayStrange(options, steps, save);
    std::mt19937 random(options.seed);
    options.seed *= 1000;  // each run has its own
    int runs = 0, kills = 0;
    for (; shared.steps < steps; ++runs, ++options.seed) {
        bool isKilled = random() % 2 && !options.isLong;
        // Every other time he only looks in: much goes wrong at starts.
        int usual = random() % 2 ? 10 + static_cast<int>(random() % 40) : 100 + static_cast<int>(random() % 600);
        int length = std::min(steps - shared.steps, options.isLong ? steps : usual);
        double seconds = 10 + random() % 120;
        pid_t run = fork();  // this process has neither threads nor a window yet
        if (run == 0) Run(options, length, "");
        Wait(run, isKilled, seconds);
        kills += isKilled;
        std::cout << shared.steps << " steps, " << runs + 1 << " runs, " << shared.faults << " faults" << std::endl;
    }
    std::cout << "seed " << options.seed / 1000 << ": " << shared.steps << " steps in " << runs << " runs, up to "
              << kills << " of them killed, " << RandomPlayer::CountPressed(options.folder) << " widgets, "
              << shared.faults << " faults" << std::endl;
    return shared.faults > 0;
}
