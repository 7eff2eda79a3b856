#include "tools/sources/Laws.h"

#include <algorithm>
#include <regex>
#include <sstream>
#include <string_view>

namespace Tools {

namespace {

struct Law {
    std::string_view folder;                   // where it holds
    std::string_view start;                    // of the line; none: anywhere
    std::vector<std::string_view> words;       // any of them
    std::vector<std::string_view> exceptions;  // parts of a path
    const char* reason;
};

// What takes a price by itself may give the goods away: RemoveResource stops at 0.
const std::vector<std::string_view> WhoTakes = {
    "/UserProfileExtensions.",    // the operation itself
    "/Purse.cpp",                 //
    "/ClaimRules.cpp",            // blueprints, which the first car doesn't need
    "/CarUpgradeLevelPanel.cpp",  // moves experience into the car
    "game/debug/",
};

// Rules are tried without a scene, a window or a screen.
const std::vector<std::string_view> AboveRules = {"engine/scene/", "engine/ui/",        "engine/draw/",
                                                  "engine/sound/", "/ResourcesManager", "/TextureUtils"};

// The rooms of game/, the lowest first. Each knows only those before it; a new one knows all, until it stands here.
constexpr std::string_view Rooms[] = {
    "data",    "frame",  "rules",     "presentation", "car",         "ui",    "online", "camera", "race",   "economy",
    "styling", "garage", "minigames", "competition",  "progression", "start", "debug",  "hub",    "backend"};

std::ptrdiff_t HeightOf(std::string_view room) { return std::ranges::find(Rooms, room) - std::begin(Rooms); }

bool IsFromAbove(const std::string& path, std::string_view code) {
    static const std::regex included("#include \"game/(\\w+)/.*"), inRoom("game/(\\w+)/.*");
    std::cmatch to;
    std::smatch from;
    return std::regex_match(code.begin(), code.end(), to, included) && std::regex_match(path, from, inRoom) &&
           HeightOf(to[1].str()) > HeightOf(from[1].str());
}

const Law Laws[] = {
    {"engine/", "#include", {"game/"}, {}, "the engine must not know the game"},
    {"game/rules/", "#include", AboveRules, {}, "rules know no scene, widget, picture or screen"},
    {"game/rules/", "#include", {"/Singleton"}, {"/CarContextManager."}, "rules are functions, no component"},
    {"game/",
     "",
     {"RemoveResource(", "RemoveResources("},
     WhoTakes,
     "prices are paid by Purse::Pay, which looks whether they can be"},
};

// Finds StartTask([&] { ... }()), over several lines by their indentation.
class CalledLambdas {
public:
    bool EndsWith(std::string_view code) {
        const size_t indentation = code.find_first_not_of(' ');
        if (indentation == code.npos) return false;
        bool isEnd = false;
        for (; !open.empty() && indentation <= open.back(); open.pop_back())
            isEnd |= indentation == open.back() && code.substr(indentation).starts_with(called);
        const size_t start = code.find("StartTask([");
        if (start == code.npos || code.substr(start).starts_with("StartTask([]")) return isEnd;
        open.push_back(indentation);
        return isEnd || code.find(called, start) != code.npos;
    }

private:
    static constexpr std::string_view called = "}())";
    std::vector<size_t> open;  // the indentation of each that hasn't ended
};

}  // namespace

std::vector<Breach> CheckLaws(const std::string& path, const std::string& source) {
    std::vector<const Law*> here;
    for (const Law& law : Laws) {
        auto isHere = [&](std::string_view part) { return path.find(part) != path.npos; };
        if (path.starts_with(law.folder) && std::ranges::none_of(law.exceptions, isHere)) here.push_back(&law);
    }
    std::vector<Breach> breaches;
    CalledLambdas calledLambdas;
    std::istringstream lines(source);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::string_view code = std::string_view(line).substr(0, line.find("//"));
        for (const Law* law : here)
            if (code.starts_with(law->start) &&
                std::ranges::any_of(law->words, [&](std::string_view word) { return code.find(word) != code.npos; }))
                breaches.push_back({number, law->reason});
        if (IsFromAbove(path, code))
            breaches.push_back({number, "a room knows only those below it (Rooms in Laws.cpp)"});
        if (calledLambdas.EndsWith(code))
            breaches.push_back({number, "StartTask gets the lambda, not its call: its captures would be gone"});
    }
    return breaches;
}

std::vector<Breach> CheckDialogs(const std::string& source, const std::function<bool(const std::string&)>& exists) {
    static const std::regex opened(R"re(ShowDialog(<[\w:]+>)?\(\s*"([^"]+)")re");
    std::vector<Breach> breaches;
    for (std::sregex_iterator found(source.begin(), source.end(), opened), end; found != end; ++found) {
        const std::string name = (*found)[2];
        if (exists(name)) continue;
        const auto before = std::count(source.begin(), source.begin() + found->position(), '\n');
        breaches.push_back({static_cast<int>(before) + 1, "there is no dialog \"" + name + "\""});
    }
    return breaches;
}

}  // namespace Tools
