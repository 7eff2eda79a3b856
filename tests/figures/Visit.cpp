#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <iostream>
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

constexpr const char* Commands = R"(  hub                  a new player goes there, with the car that he is given
  lived DAYS           somebody else does, who has played for so long
  reach LEVEL          he has such a share of all there is, with level 60 everything
  later HOURS          the clock goes on, and tells its time
  buttons              names all that can be pressed, and their places
  press NAME           the end of such a name is enough
  read                 what stands there, from the top down
  at X Y               presses a place, counted from the bottom left
  drag NAME X Y        that far, in units of which a screen is 1000 wide
  key NUMBER           of engine/input/Keys.h
  hold NUMBER          keeps that key down
  release NUMBER       lets go of it
  write WORD           on the keyboard
  see NAME             waits for it and tells whether it came
  wait SECONDS
  picture NAME         into build/pictures/visit
  film NAME SECONDS    six of them, NAME-1, NAME-2 ..., one every so many seconds
  sheets NAME SECONDS  so long, ten moments a second, 25 of them on each picture: what blinks or jumps is seen so
  listen NAME          writes what is heard until the next "listen" into NAME.wav there, and into NAME.txt which sounds
                       begin and end when. Without a name it only ends the last one
  drive NAME SECONDS   drives a race or a minigame well to its end, with such a picture every so many seconds (0: none)
  obey NAME SECONDS    the same by doing what the hints ask for: the first race needs it
  give NAME NUMBER     won on the road: silver, crate_gold_0, blueprint_c_c ...; the hub hands it out
  size WIDTH HEIGHT    of the window
  language NUMBER      10 English, 30 Russian
)";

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
        const SceneObject* met = Canvas::AnyObjectAt(place);
        while (met && met != &widget->Object()) met = met->Parent();
        if (met) std::printf("  %s (%.0f %.0f)\n", PathOf(met).c_str(), place.x, place.y);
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
    Loop::Advance(0.02f);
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
        const float frame = Ear::Step(0.03f);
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
        const float frame = Ear::Step(0.04f);
        Loop::Advance(frame);
        time += frame;
    }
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

}  // namespace

// Commands from the standard input, one a line: a player by hand where there is no window.
void PrintVisit(int) {
    Log::AddCallback([](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Type::Log) std::printf("  %s\n", text.c_str());
    });
    auto run = std::make_unique<GameRun>();
    std::unique_ptr<Life> life;  // in place of that run
    std::unique_ptr<Ear> ear;
    std::string folder = "build/pictures/visit", line;
    std::filesystem::create_directories(folder);
    while (std::getline(std::cin, line)) {
        std::istringstream words(line);
        std::string what, name;
        float number = 0, second = 0;
        words >> what >> name;
        words >> number >> second;
        try {
            if (what == "press")
                Player::Press(name);
            else if (what == "drag")
                Player::Drag(name, Vector2(number, second));
            else if (what == "key")
                Player::Press(static_cast<Key>(std::atoi(name.c_str())));
            else if (what == "hold" || what == "release")
                Keep(static_cast<Key>(std::atoi(name.c_str())), what == "hold");
            else if (what == "write")
                Player::Write(name);
            else if (what == "film")
                for (int i = 1; i <= 6; ++i) SavePicture(folder, name, i), Player::Wait(number);
            else if (what == "wait" && ear)
                ear->Wait(static_cast<float>(std::atof(name.c_str())));
            else if (what == "wait")
                GameRun::Wait(static_cast<float>(std::atof(name.c_str())));
            else if (what == "listen")
                ear.reset(), ear = name.empty() ? nullptr : std::make_unique<Ear>(folder + "/" + name);
            else if (what == "picture")
                Png::Save(*Screen::Picture()->ReadBack(), folder + "/" + name + ".png");
            else if (what == "sheets")
                Shoot(folder + "/" + name, number);
            else if (what == "hub")
                GameRun::ToHub();
            else if (what == "lived")
                life.reset(), run.reset(), life = LiveFor(std::atoi(name.c_str()));
            else if (what == "later")
                GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromHours(std::atof(name.c_str()))),
                    GameRun::Wait(1), std::printf("  %s\n", ToText(GameDateTime::UtcNow()).c_str());
            else if (what == "reach")
                Career::Reach(std::atoi(name.c_str())), GameRun::Wait(1);
            else if (what == "read")
                PrintTexts();
            else if (what == "give")
                Give({name, static_cast<int>(number)});
            else if (what == "size")
                Window::Resize(std::atoi(name.c_str()), static_cast<int>(number));
            else if (what == "see")
                std::printf("%d\n", GameRun::Until([&] { return Player::Sees(name); }));
            else if (what == "buttons")
                PrintButtons();
            else if (what == "at")
                Player::Down(Vector2(std::atof(name.c_str()), number)), Player::Wait(0.1f), Player::Up();
            else if (what == "drive" && IsOnMinigame())
                PlayMinigame(folder, name, number);
            else if (what == "obey" || what == "drive")
                DriveOn(folder, name, what == "drive", number);
            else if (what == "language")
                SettingsManager::Change([&](auto& settings) { settings.Language = std::atoi(name.c_str()); });
            else
                std::fputs(Commands, stdout);
        } catch (const std::exception& error) {
            std::printf("%s\n", error.what());
        }
        std::printf("done %s\n", line.c_str());
        if (ear) std::printf("  %.2f s heard\n", ear->Seconds());
        std::fflush(stdout);
    }
}

}  // namespace Figures
