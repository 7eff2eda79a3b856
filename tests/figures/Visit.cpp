#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <iostream>
#include <map>
#include <memory>
#include <sstream>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "game/data/GlobalData.h"
#include "game/economy/RecipientReservedPrizesController.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/SettingsManager.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/race/RaceController.h"
#include "game/rules/ReservedPrizes.h"
#include "tests/figures/Ear.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Film.h"
#include "tests/figures/Life.h"
#include "tests/figures/Races.h"
#include "tests/support/Career.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

std::string PathOf(const SceneObject* object) {
    std::string path = object->name;
    for (int i = 0; i < 3 && object->Parent(); ++i) {
        object = object->Parent();
        path = object->name + "/" + path;
    }
    return path;
}

void PrintButtons() {
    for (Selectable* widget : Scenes::FindAll<Selectable>()) {
        if (!widget->IsRunning() || !widget->IsInteractable() || !Canvas::Of(widget->Object())) continue;
        Vector2 place = RectTransform::Of(widget->Object()).ScreenRect().Centre();
        if (!IsOver(place, widget->Object())) continue;
        std::printf("  %s (%.0f %.0f)\n", PathOf(&widget->Object()).c_str(), place.x, place.y);
    }
}

void PrintTexts() {
    std::vector<std::pair<Vector2, std::string>> texts;
    for (Label* label : Scenes::FindAll<Label>()) {
        if (!label->IsRunning() || label->GetText().empty() || !Canvas::Of(label->Object())) continue;
        Vector2 place = RectTransform::Of(label->Object()).ScreenRect().Centre();
        if (Canvas::AnyObjectAt(place)) texts.emplace_back(place, label->GetText());
    }
    constexpr float Line = 12;  // what stands so near is one
    std::ranges::sort(texts, {}, [](auto& text) { return std::pair(-std::round(text.first.y / Line), text.first.x); });
    for (auto& [place, text] : texts) std::printf("  %4.0f %4.0f  %s\n", place.x, place.y, text.c_str());
}

void Give(const ResourceItem& prize) {
    ReservedPrizes::Add(Profile(), {prize});
    if (auto* hub = Scenes::FindFirst<RecipientReservedPrizesController>()) hub->CheckReservedPrizes();
}

bool IsOnMinigame() { return GameRun::IsOn(ScreenType::Donuts) || GameRun::IsOn(ScreenType::BrakeMinigame); }

void Keep(Key key, bool isDown) {
    Input::Inject({.kind = isDown ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = key});
    Loop::Advance(Player::frame);
}

// Nothing is shown in between: what several of them do may lie in one picture.
void Touch(InputEvent::Kind kind, int finger, Vector2 place) {
    Input::Inject({.kind = kind, .finger = 20 + finger, .position = place});
}

void SavePicture(const std::string& folder, const std::string& name, int number) {
    Png::Save(*Screen::Picture()->ReadBack(), folder + "/" + name + "-" + std::to_string(number) + ".png");
}

// A minigame until it is decided: gas holds the needle in the green, and brakes stop the car within the zone.
void PlayMinigame(const std::string& folder, const std::string& name, float every) {
    auto isOver = [] {
        return Player::Sees("DonutsWin") || Player::Sees("DonutsLoose") || Player::Sees("RaceWin") ||
               Player::Sees("RaceLoose");
    };
    float time = 0, next = 0;
    int pictures = 0;
    bool isGas = false, isBrake = false, isBraking = false;
    auto press = [](Key key, bool& isHeld, bool wanted) {
        if (wanted != isHeld) Keep(key, isHeld = wanted);
    };
    while (time < 200 && !isOver()) {
        if (every > 0 && time >= next) SavePicture(folder, name, ++pictures), next = time + every;
        if (GameRun::IsOn(ScreenType::Donuts)) {
            const DonutsDrive& drive = DonutsMinigameController::Instance()->GetDonutsCarControl()->drive;
            press(Key::Up, isGas, drive.tachometerAngle < drive.Needle(0.5f));
        } else if (GameRun::IsOn(ScreenType::BrakeMinigame)) {
            const BrakeRaceCarControl& car = *BrakeRaceController::Instance()->PlayerControl();
            const Vector3 way = Player::Find("Inside").Position() - car.Object().Position();
            isBraking |= car.isStarted && car.Speed() * car.Speed() / (2 * car.maxBreaking) > Length(way);
            press(Key::Up, isGas, car.isStarted ? !isBraking : car.startRevs < 0.55f);
            press(Key::Down, isBrake, isBraking);
        }
        const float frame = Ear::Step(GameRun::frame);
        Loop::Advance(frame);
        time += frame;
    }
    press(Key::Up, isGas, false), press(Key::Down, isBrake, false);
}

// Until the result of the race; a picture now and then.
void DriveOn(const std::string& folder, const std::string& name, bool isGood, float every) {
    auto isThere = [] { return GameRun::IsOn(ScreenType::Race) && RaceController::Instance()->RaceData(); };
    if (!GameRun::Until(isThere)) throw Error("there is no race");
    if (isGood) Start(*RaceController::Instance());
    Driver driver = isGood ? BestDriver(*RaceController::Instance()->RaceData()) : Driver(ObeyHints);
    float time = 0, next = 1;
    int pictures = 0;
    while (time < 200 && !Player::Sees("RaceWin/Next") && !Player::Sees("RaceLoose/Next")) {
        RaceController* race = RaceController::Instance();
        if (!race) throw Error("there is no race to drive");
        bool isHint = Player::Sees("Tutorials") || race->Phase() == RacePhase::Go;
        if (every > 0 && time >= next && isHint) SavePicture(folder, name, ++pictures), next = time + every;
        if (race->Phase() == RacePhase::Go) driver(*race);
        const float frame = Ear::Step(GameRun::frame);
        Loop::Advance(frame);
        time += frame;
    }
    Steer(0);  // a held key would move stickers afterwards
}

void Shoot(const std::string& path, float seconds) {
    constexpr float Between = 0.1f;
    Film film(path);
    for (float time = 0; time < seconds; time += Between) film.Take(), GameRun::Wait(Between);
}

// Eighteen races a day, as the command "months" has them.
std::unique_ptr<Life> LiveFor(int days) {
    static const Habits habits{"", 2, 9, false, 0, false};
    auto life = std::make_unique<Life>(habits);
    for (int day = 0; day < days; ++day) life->Live();
    EmptyStage();
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); });
    for (int i = 0; i < 40; ++i) CloseDialogs(), GameRun::Wait(0.3f);  // what he has won meanwhile
    Window::Resize(1280, 720);
    GameRun::Wait(1);
    return life;
}

// A player by hand, where there is no window.
class Visit {
public:
    Visit() { std::filesystem::create_directories(folder); }

    void Obey(const std::string& line) {
        std::istringstream words(line);
        std::string what;
        Words with;
        words >> what >> with.name;
        words >> with.first >> with.second;
        auto found = std::ranges::find(commands, what, &Command::what);
        try {
            if (found == commands.end())
                PrintCommands();
            else
                found->act(with);
        } catch (const std::exception& error) {
            std::printf("%s\n", error.what());
        }
        std::printf("done %s\n", line.c_str());
        if (ear) std::printf("  %.2f s heard\n", ear->Seconds());
        std::fflush(stdout);
    }

private:
    struct Words {  // behind a command
        std::string name;
        float first = 0, second = 0;
        int Number() const { return std::atoi(name.c_str()); }
        float Amount() const { return static_cast<float>(std::atof(name.c_str())); }
    };
    struct Command {
        std::string what;
        const char *with, *tells;
        std::function<void(const Words&)> act;
    };

    void PrintCommands() const {
        for (auto& command : commands)
            std::printf("  %-20s %s\n", (command.what + " " + command.with).c_str(), command.tells);
    }
    std::string PathTo(const Words& with) const { return folder + "/" + with.name; }

    void Live(int days) {
        life.reset(), run.reset();
        life = LiveFor(days);
    }
    void Later(float hours) {
        GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromHours(hours));
        GameRun::Wait(1);
        std::printf("  %s\n", ToText(GameDateTime::UtcNow()).c_str());
    }
    void Listen(const Words& with) {
        ear.reset();
        if (!with.name.empty()) ear = std::make_unique<Ear>(PathTo(with));
    }
    void Put(const Words& with) {
        const bool isNew = fingers.emplace(with.Number(), Vector2(with.first, with.second)).second;
        fingers[with.Number()] = {with.first, with.second};
        Touch(isNew ? InputEvent::Kind::FingerDown : InputEvent::Kind::FingerMove, with.Number(),
              fingers[with.Number()]);
    }
    void Lift(int finger) {
        if (auto held = fingers.extract(finger)) Touch(InputEvent::Kind::FingerUp, finger, held.mapped());
    }
    void Mouse(InputEvent::Kind kind, Vector2 notches = {}) const {
        Input::Inject({.kind = kind, .position = mouse, .notches = notches});
    }
    void Drive(const Words& with, bool isGood) {
        if (isGood && IsOnMinigame())
            PlayMinigame(folder, with.name, with.first);
        else
            DriveOn(folder, with.name, isGood, with.first);
    }

    const std::string folder = "build/pictures/visit";
    std::unique_ptr<GameRun> run = std::make_unique<GameRun>();
    std::unique_ptr<Life> life;  // in place of that run
    std::unique_ptr<Ear> ear;
    std::map<int, Vector2> fingers;  // that lie on the screen
    Vector2 mouse{0};

    const std::vector<Command> commands = {
        {"hub", "", "a new player goes there, with the car that he is given", [](auto&) { GameRun::ToHub(); }},
        {"lived", "DAYS", "somebody else does, who has played for so long",
         [this](auto& with) { Live(with.Number()); }},
        {"reach", "LEVEL", "he has such a share of all there is, with level 60 everything",
         [](auto& with) { Career::Reach(with.Number()), GameRun::Wait(1); }},
        {"later", "HOURS", "the clock goes on, and tells its time", [this](auto& with) { Later(with.Amount()); }},
        {"buttons", "", "names all that can be pressed, and their places", [](auto&) { PrintButtons(); }},
        {"press", "NAME", "the end of such a name is enough", [](auto& with) { Player::Press(with.name); }},
        {"read", "", "what stands there, from the top down", [](auto&) { PrintTexts(); }},
        {"at", "X Y", "presses a place, counted from the bottom left",
         [](auto& with) { Player::Down(Vector2(with.Amount(), with.first)), Player::Wait(0.1f), Player::Up(); }},
        {"drag", "NAME X Y", "that far, in units of which a screen is 1000 wide",
         [](auto& with) { Player::Drag(with.name, Vector2(with.first, with.second)); }},
        {"key", "NUMBER", "of engine/input/Keys.h", [](auto& with) { Player::Press(static_cast<Key>(with.Number())); }},
        {"hold", "NUMBER", "keeps that key down", [](auto& with) { Keep(static_cast<Key>(with.Number()), true); }},
        {"release", "NUMBER", "lets go of it", [](auto& with) { Keep(static_cast<Key>(with.Number()), false); }},
        {"finger", "NUMBER X Y", "comes down there, or moves on; the next picture shows it",
         [this](auto& with) { Put(with); }},
        {"lift", "NUMBER", "that finger", [this](auto& with) { Lift(with.Number()); }},
        {"mouse", "X Y", "goes there; the next picture shows it",
         [this](auto& with) { mouse = {with.Amount(), with.first}, Mouse(InputEvent::Kind::MouseMove); }},
        {"button", "YES", "the mouse's left one: 1 down, 0 up",
         [this](auto& with) { Mouse(with.Number() ? InputEvent::Kind::MouseDown : InputEvent::Kind::MouseUp); }},
        {"wheel", "NOTCHES", "up, or below zero down",
         [this](auto& with) { Mouse(InputEvent::Kind::Wheel, {0, with.Amount()}); }},
        {"thumbs", "YES", "1: \"drive\" steers by two thumbs, 0: by keys",
         [](auto& with) { SteerByThumbs(with.Number()); }},
        {"write", "WORD", "on the keyboard", [](auto& with) { Player::Write(with.name); }},
        {"see", "NAME", "waits for it and tells whether it came",
         [](auto& with) { std::printf("%d\n", GameRun::Until([&] { return Player::Sees(with.name); })); }},
        {"wait", "SECONDS", "", [this](auto& with) { ear ? ear->Wait(with.Amount()) : GameRun::Wait(with.Amount()); }},
        {"picture", "NAME", "into build/pictures/visit",
         [this](auto& with) { Png::Save(*Screen::Picture()->ReadBack(), PathTo(with) + ".png"); }},
        {"film", "NAME SECONDS", "ten moments a second, 25 of them on each picture: what blinks or jumps is seen so",
         [this](auto& with) { Shoot(PathTo(with), with.first); }},
        {"listen", "NAME", "writes what is heard, and which sounds begin and end when, until the next \"listen\"",
         [this](auto& with) { Listen(with); }},
        {"drive", "NAME SECONDS",
         "a race or a minigame well to its end, with a picture every so many seconds (0: none)",
         [this](auto& with) { Drive(with, true); }},
        {"obey", "NAME SECONDS", "the same by doing what the hints ask for: the first race needs it",
         [this](auto& with) { Drive(with, false); }},
        {"give", "NAME NUMBER", "won on the road: silver, crate_gold_0, blueprint_c_c ...; the hub hands it out",
         [](auto& with) { Give({with.name, static_cast<int>(with.first)}); }},
        {"pictures", "NUMBER", "that the device shows in a second",
         [](auto& with) { Player::frame = GameRun::frame = 1 / with.Amount(); }},
        {"size", "WIDTH HEIGHT", "of the window",
         [](auto& with) {
             Window::Resize(with.Number(), static_cast<int>(with.first));
             GameRun::Wait(2 * GameRun::frame);  // until what is pressed next has found its place
         }},
        {"language", "NUMBER", "10 English, 30 Russian",
         [](auto& with) { SettingsManager::Change([&](auto& settings) { settings.Language = with.Number(); }); }},
    };
};

}  // namespace

// Commands from the standard input, one a line.
void PrintVisit(int) {
    Log::AddCallback([](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Type::Log) std::printf("  %s\n", text.c_str());
    });
    Visit visit;
    std::string line;
    while (std::getline(std::cin, line)) visit.Obey(line);
}

}  // namespace Figures
