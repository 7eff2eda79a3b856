#pragma once

#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>

#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "tests/random/ComeBack.h"
#include "tests/random/ProfileCheck.h"

// Plays one run of the whole game without any sense: presses whatever a finger can reach, with one finger or two,
// drags, types, drives, changes window and clock. Tells what no player should meet: faults, screens without a way out,
// impossible profiles.
class RandomPlayer {
public:
    struct Options {
        unsigned seed = 1;
        int level = 1;           // that a new player has at once
        std::string folder;      // of the player's files
        std::string pictures;    // of what goes wrong; none: no pictures
        bool isStrange = false;  // the save: then only faults and dead ends count
        bool isLong = false;     // he stays for hours: neither leaves the game nor begins anew
        std::function<void()> onStep;
        std::function<void(const std::string&)> onFault;
    };
    explicit RandomPlayer(const Options& options);

    static int CountPressed(const std::string& folder);  // different widgets, in all runs

    // So many steps, or until the game ends by itself.
    void Play(int steps);
    void Quit();  // as a closed window does; the next run finds what this one had

private:
    struct Target {
        std::string name;
        Engine::Vector2 place;
    };
    int Roll(int sides) { return static_cast<int>(random() % static_cast<unsigned>(sides)); }
    bool Chance(int percent) { return Roll(100) < percent; }
    void Frames(float seconds);
    void Tell(const std::string& what);
    void TakePicture();  // between frames, of what was told
    void Check();
    void CheckWayOut();
    void CheckLastRun();
    void CheckStart();
    void CheckTaken();
    void CheckSaved();
    void Compare(const std::string& what, const std::string& had, const std::string& found);
    void KeepPressed();
    std::string Clock() const { return options.folder + "-clock"; }
    std::string LastRun() const { return options.folder + "-expected"; }

    std::vector<Target> Targets() const;
    const Target* Choose(const std::vector<Target>& targets);  // rather what was rarely pressed
    void Step();
    void Drive();
    void Press();
    void PressTwo();
    void Drag();
    void Type();
    void Sleep();
    void Resize();
    void Touch(Engine::InputEvent::Kind kind, Engine::Vector2 place, int finger = 1);

    Options options;
    std::mt19937 random;
    std::map<std::string, int> pressed;  // how often, in all runs together
    std::map<std::string, int> told;
    std::string last;  // what was done last, for the report
    ProfileCheck profile;
    std::optional<ComeBack> comeBack;  // none with a strange save
    float stuck = 0;                   // seconds without anything to press
    int sinceHub = 0;                  // steps outside of races
    int drives = 0;                    // steps of this race
    int atTheWheel = 0;
    bool isPictureAsked = false;
    int pictureCount = 0;
};
