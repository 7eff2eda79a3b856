#include <cmath>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/race/RaceController.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Races.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

struct Machine {
    const char* name;
    int width, height;
    bool hasTouchScreen;
};
constexpr Machine Machines[] = {{"phone", 1200, 540, true}, {"desktop", 1280, 720, false}};

// A player who always presses the orange button, and looks at what he gets.
class Newcomer {
public:
    explicit Newcomer(const Machine& machine) : machine(machine), folder("build/pictures/newcomer/") {
        folder += machine.name;
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Window::Resize(machine.width, machine.height);
    }

    void Play(int races) {
        float idle = 0;
        while (idle < 60 && pictures < 400) {
            if (RaceController* race = Race(); race && race->Phase() == RacePhase::Go) {
                Drive(*race);
                idle = 0;
            } else if (Orange()) {
                GameRun::Wait(IsInHub() ? 4 : 1.2f);  // where prizes come flying
                if (!Orange()) continue;              // something else came up
                std::string place = PlaceOf(Orange()->Object());
                Take(place);
                if (IsInHub() && ++visits > races) return;
                if (IsInHub()) LookAround();
                if (Orange()) Press(Orange()->Object());
                idle = 0;
            } else {
                Cover();
                GameRun::Wait(0.1f);
                idle += 0.1f;
                if (std::fmod(idle, 10.f) > 9.95f) Take("waits"), Player::Press(Key::Escape);  // nothing that he wants
            }
        }
        Take("dead-end");
    }

private:
    static RaceController* Race() { return RaceController::IsInstantiated() ? RaceController::Instance() : nullptr; }
    static KeyButton* Orange() {
        for (KeyButton* key : Scenes::FindAll<KeyButton>()) {
            if (key->role == KeyButtonRole::Back || !key->IsRunning() || !KeyButton::IsFree(key->Object())) continue;
            if (key->Object().name == "Improve") continue;  // from the garage to the cards, and back to the garage
            auto& button = key->Object().Get<Button>();
            if (button.IsInteractable() && !button.locked) return key;
        }
        return nullptr;
    }
    static bool IsInHub() { return Orange() && PlaceOf(Orange()->Object()) == "Map"; }
    static std::string PlaceOf(const SceneObject& button) {
        for (const SceneObject* object = &button; object; object = object->Parent())
            if (object->Find<DialogController>() || object->Find<ScreenController>()) return object->name;
        return button.name;
    }

    void Take(const std::string& what) {
        char number[8];
        std::snprintf(number, sizeof number, "%03d-", ++pictures);
        Png::Save(*Screen::Picture()->ReadBack(), folder + "/" + number + what + ".png");
        std::printf("  %s%s\n", number, what.c_str());
        for (Label* label : Scenes::FindAll<Label>())
            if (label->IsRunning() && label->IsCut()) std::printf("    doesn't fit: %s\n", label->GetText().c_str());
        std::fflush(stdout);
    }
    // What stands before the screen while it changes, once each time; but for those without words.
    void Cover() {
        auto* cover = SplashScreenController::IsInstantiated() ? SplashScreenController::Instance() : nullptr;
        SceneObject* now = cover && cover->IsActive() ? &cover->Current()->Object() : nullptr;
        std::string name = now ? now->name : "SplashScreenDefault";
        bool isPlain = name == "SplashScreenDefault" || name == "SplashScreenSeries";
        if (now != covered && !isPlain) GameRun::Wait(pictures ? 0.5f : 0), Take(name);
        covered = now;
    }
    void Press(SceneObject& button) {
        if (machine.hasTouchScreen) {
            Player::Down(RectTransform::Of(button).ScreenRect().Centre());
            Player::Up();
        } else
            Player::Press(Key::Return);
    }

    // What waits in the hub after each race.
    void LookAround() {
        UserData& user = User();
        if (visits == 1) {
            Go({"CrateSlots/Place0"});
            GameRun::Wait(10);  // so long the first crate takes
            Go({"CrateSlots/Place0"}), Go({"Rating/Upgrade", "Slots/Engine", "Chosen/About"}), Go({"CrateSlots/Crown"});
        }
        if (visits == 2) {
            const CarConfig& next = *GlobalData::Configurations->Cars[2];
            UserProfileExtensions::AddResource(user, next.blueprintId, next.blueprintsPerStar[next.starsDefault - 1]);
            Go({"CrateSlots/Place0"}), Go({"Statics/Silver"}), Go({"Tabs/Cars"}), Go({"Tabs/Missions"}), Go({"Choose"});
        }
        if (visits == 3) Go({"Tabs/Market"}), Go({"Tabs/Profile"}), Go({"CompeteButton"});
        if (visits > 1) FitParts();
    }
    void FitParts() {
        Player::Press("Rating/Upgrade");
        GameRun::Wait(2);
        for (const char* slot : {"Engine", "Nitro", "GearBox", "Tyre", "Steering", "Special"}) {
            Player::Press(std::string("Slots/") + slot);
            GameRun::Wait(0.7f);
            for (int i = 0; i < 4 && Orange(); ++i) Press(Orange()->Object()), GameRun::Wait(0.7f);  // prizes, too
        }
        Take("parts");
        GoBack();
    }
    // By these buttons, then wherever orange ones lead, and back.
    void Go(const std::vector<std::string>& way) {
        for (auto& step : way) {
            if (!Player::Sees(step)) return Take("no-" + step.substr(step.find('/') + 1));
            Player::Press(step);
            GameRun::Wait(2);
            Take(step.substr(step.find('/') + 1));
        }
        GoBack();
    }
    void GoBack() {
        for (int step = 0; step < 20; ++step) {
            if (IsInHub()) return;
            KeyButton* orange = Orange();
            std::string what = orange ? PlaceOf(orange->Object()) + "-on" : "back";
            if (orange)
                Press(orange->Object());
            else
                Player::Press(Key::Escape);
            GameRun::Wait(2);
            Take(what);
        }
    }

    void Drive(RaceController& race) {
        Driver driver = GoodDriver();
        float time = 0, next = 2;
        while (race.Phase() == RacePhase::Go && time < 200) {
            if (!race.RaceData()->IsTutorialEnabled)
                driver(race);
            else
                Obey();
            Loop::Advance(0.04f);
            time += 0.04f;
            if (time < next) continue;
            Take("race");
            next = time + 12;
        }
        Take("finish");
    }

    // Does what the words say, as long as it takes.
    void Obey() {
        constexpr struct {
            const char* name;
            Key held, pressed;
            float side;     // of the screen, where a finger comes down; 0: on the button
            bool isSwiped;  // down
            float seconds;
        } Hints[] = {{"LeftTurnTutorial", Key::Left, Key::None, 0.2f, false, 0.4f},
                     {"RightTurnTutorial", Key::Right, Key::None, 0.8f, false, 0.4f},
                     {"NitroTutorial", Key::None, Key::Up, 0, false, 0.1f},
                     {"DriftTutorialLeft", Key::Left, Key::Down, 0.2f, true, 0.1f},
                     {"DriftTutorialRight", Key::Right, Key::Down, 0.8f, true, 0.1f},
                     {"DriftHoldRightTutorial", Key::Right, Key::None, 0.8f, false, 1.2f}};
        for (auto& hint : Hints) {
            if (!Player::Sees(hint.name)) continue;
            GameRun::Wait(0.7f);
            Take(hint.name);
            if (machine.hasTouchScreen)
                Touch(hint.side, hint.isSwiped, hint.seconds);
            else
                Hold({hint.held, hint.pressed}, hint.seconds);
            GameRun::Wait(0.2f);
            Take(std::string(hint.name) + (Player::Sees(hint.name) ? "-not-done" : "-done"));
        }
    }
    void Touch(float side, bool isSwiped, float seconds) const {
        constexpr int Steps = 5;
        const float way = 0.3f * machine.height;
        if (side == 0) return Player::Press("NitroButton");
        Vector2 place(side * machine.width, 0.6f * machine.height);
        Player::Down(place);
        for (int step = 1; step <= Steps && isSwiped; ++step) Player::Move(place - Vector2(0, way * step / Steps));
        Player::Wait(seconds);
        Player::Up();
    }
    static void Hold(std::initializer_list<Key> keys, float seconds) {
        for (Key key : keys) Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = key}), Loop::Advance(0.02f);
        Player::Wait(seconds);
        for (Key key : keys) Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = key});
        Loop::Advance(0.02f);
    }

    const Machine& machine;
    std::string folder;
    int pictures = 0, visits = 0;
    SceneObject* covered = nullptr;
};

}  // namespace

void PrintNewcomer(int races) {
    for (const Machine& machine : Machines) {
        GameRun run;
        Newcomer(machine).Play(races ? races : 3);
    }
}

}  // namespace Figures
