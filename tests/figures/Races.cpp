#include "tests/figures/Races.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/race/TrafficCarControl.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

constexpr float Frame = 0.04f;  // two steps

PlayerCarControl& Me(RaceController& race) { return dynamic_cast<PlayerCarControl&>(*race.PlayerCar()->controlComp); }

void Hold(Key key, float seconds) {
    Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = key});
    Advance(seconds);
    Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = key});
    Loop::Advance(Frame);
}

void Open(const Ptr<RaceData>& race) {
    auto* ui = UiController::Instance();
    ui->CloseAllScreens();
    Started<> unloaded = UiController::UnloadScenes();
    GameRun::Until([] { return Scenes::Count() <= 1; });
    ui->ShowScreen(ScreenType::Race, race);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); });
    Camera::Main()->layers = 0;  // nobody looks
}

// From a standing start: what is shown is skipped, and the start is a good one.
void Start(RaceController& race) {
    GameRun::Until([&] {
        if (race.Phase() < RacePhase::Steady && race.RaceData()->StartType == RaceStartType::Standing)
            Player::Press(Key::Space);
        return race.Phase() == RacePhase::Go;
    });
    if (Player::Sees("RaceStartLights/Go")) Player::Press("RaceStartLights/Go");
}

float Margin(RaceController& race) {
    float own = Me(race).finishElapsedTime;
    if (race.RaceData()->Goal.Type == RaceGoalType::TimeLimit)
        return race.RaceData()->Goal.GetParameterAsFloat(0) - own;
    float best = 1000;
    for (auto& bot : race.BotCars()) best = std::min(best, bot->controlComp->finishElapsedTime);
    return best - own;
}

}  // namespace

RaceController& Begin(const Ptr<RaceData>& description) {
    Open(description);
    RaceController& race = *RaceController::Instance();
    Start(race);
    return race;
}

void Advance(float seconds) {
    for (float time = 0; time < seconds; time += Frame) Loop::Advance(Frame);
}

void Idle(RaceController&) {}

void ObeyHints(RaceController&) {
    constexpr float Reaction = 0.4f;
    constexpr struct {
        const char* name;
        Key key;
        float seconds;
    } Hints[] = {{"LeftTurnTutorial", Key::Left, 0.4f},
                 {"RightTurnTutorial", Key::Right, 0.4f},
                 {"NitroTutorial", Key::Up, 0.1f},
                 {"DriftTutorialLeft", Key::PadLeftShoulder, 0.1f},
                 {"DriftTutorialRight", Key::PadRightShoulder, 0.1f},
                 {"DriftHoldRightTutorial", Key::Right, 1.2f}};
    for (auto& hint : Hints)
        if (Player::Sees(hint.name)) {
            Advance(Reaction);
            Hold(hint.key, hint.seconds);
        }
}

Driver GoodDriver() {
    return [](RaceController& race) {
        constexpr float Ahead = 70, HalfLane = 1.9f, EnoughNitro = 0.4f;
        PlayerCarControl& me = Me(race);
        Vector3 forward = me.Object().ForwardAxis(), right = me.Object().RightAxis();
        float room[2] = {1000, 1000}, blocked = 1000;  // metres that are free to the left, to the right, and ahead
        auto see = [&](Vector3 place) {
            Vector3 way = place - me.MainPosition();
            float ahead = Dot(way, forward), beside = Dot(way, right);
            if (ahead < -8 || ahead > Ahead) return;
            if (std::abs(beside) < HalfLane && ahead > 0)
                blocked = std::min(blocked, ahead);
            else if (std::abs(beside) < 3 * HalfLane)
                room[beside > 0] = std::min(room[beside > 0], std::max(ahead, 0.f));
        };
        for (auto* car : Scenes::FindAll<TrafficCarControl>())
            if (!car->isCrashed) see(car->Object().Position());
        for (auto& bot : race.BotCars()) see(bot->controlComp->MainPosition());
        float steering = 0;
        if (blocked < Ahead) {
            bool canLeft = me.offsetLeft > 2 && room[0] > blocked, canRight = me.offsetRight > 2 && room[1] > blocked;
            if (canLeft || canRight) steering = canLeft && (!canRight || room[0] >= room[1]) ? -1.f : 1.f;
        }
        me.car->inputComp->steering = steering;
        auto nitro = me.GetCarModifier<NitroCarModifier>();
        if (blocked > Ahead && nitro->Percents() > EnoughNitro) me.ActivateNitro();
    };
}

Result Drive(const Ptr<RaceData>& description, const Driver& driver) {
    RaceController& race = Begin(description);
    Result result;
    PlayerCarControl& me = Me(race);
    float time = 0, steady = 0, before = me.Speed();
    while (race.Phase() == RacePhase::Go && time < 200) {
        driver(race);
        Loop::Advance(Frame);
        time += Time::Delta();
        result.topSpeed = std::max(result.topSpeed, me.Speed());
        if (std::abs(me.Speed() - before) < 0.5f * Frame) steady += Time::Delta();
        before = me.Speed();
    }
    result.isWon = race.CheckRaceResult();
    result.seconds = me.finishElapsedTime;
    result.margin = Margin(race);
    result.hits = race.PlayerDamage();
    result.steadyShare = steady / std::max(time, 1.f);
    result.closePasses = race.Slalom();
    return result;
}

Ptr<RaceData> SeriesRace(RaceOrigin series, int wins) {
    SeriesUtils::GetProgress(series)->Wins = wins;
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile);
    SeriesUtils::GenerateSeriesRivals(car, series);
    Ptr<RaceData> race = RaceKinds::Of(series).generate(car, SeriesUtils::botsSeries, false);
    return race;
}

}  // namespace Figures
