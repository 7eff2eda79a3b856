#include "tests/figures/Races.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RoadTriggers.h"
#include "game/car/TrafficCarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/progression/TutorialUi.h"
#include "game/race/ObstaclesController.h"
#include "game/race/RaceDragController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

PlayerCarControl& Me(RaceController& race) { return dynamic_cast<PlayerCarControl&>(*race.PlayerCar()->controlComp); }

void Hold(Key key, float seconds) {
    Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = key});
    Advance(seconds);
    Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = key});
    Loop::Advance(GameRun::frame);
}

bool areThumbs = false;
bool steers[2];  // what is down: left, right
void Press(int side, bool wanted) {
    using Did = InputEvent::Kind;
    if (std::exchange(steers[side], wanted) == wanted) return;
    const Vector2 half = Canvas::ScreenSize() / 2.f;
    if (areThumbs)
        Input::Inject({.kind = wanted ? Did::FingerDown : Did::FingerUp,
                       .finger = 11 + side,
                       .position = half * Vector2(side ? 1.5f : 0.5f, 0.7f)});
    else
        Input::Inject({.kind = wanted ? Did::KeyDown : Did::KeyUp, .key = side ? Key::Right : Key::Left});
}

void Open(const Ptr<RaceData>& race) {
    EmptyStage();
    Loop::Advance((1 - Time::StepShare()) * Time::FixedStep());  // the rest of a step: the last race may have left one
    UiController::Instance()->ShowScreen(ScreenType::Race, race);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); });
    Camera::Main()->layers = 0;  // nobody looks
}

float Margin(RaceController& race) {
    PlayerCarControl& me = Me(race);
    float own = me.finishElapsedTime;
    if (race.RaceData()->Goal.Type == RaceGoalType::TimeLimit) {
        if (own < CarControl::NotFinished) return race.RaceData()->Goal.GetParameterAsFloat(0) - own;
        // Who is late is stopped on the way.
        return -(me.finishTime - me.trajectoryTime) * me.Trajectory->Distance() / std::max(me.Speed(), 30.f);
    }
    float best = 1000;
    for (auto& bot : race.BotCars()) best = std::min(best, bot->controlComp->finishElapsedTime);
    return best - own;
}

}  // namespace

void EmptyStage() {
    UiController::Instance()->CloseAllScreens();
    Started<> unloaded = UiController::UnloadScenes();
    GameRun::Until([] { return Scenes::Count() <= 1; });
}

void Start(RaceController& race) {
    GameRun::Until([&] {
        const bool isShow = race.Phase() < RacePhase::Steady || race.Phase() == RacePhase::StartMinigame;
        if (isShow && race.RaceData()->StartType == RaceStartType::Standing) Player::Press(Key::Space);
        return race.Phase() == RacePhase::Go;
    });
    if (Player::Sees("RaceStartLights/Go")) Player::Press("RaceStartLights/Go");
}

RaceController& Begin(const Ptr<RaceData>& description) {
    Open(description);
    RaceController& race = *RaceController::Instance();
    Start(race);
    return race;
}

void Advance(float seconds) {
    for (float time = 0; time < seconds; time += GameRun::frame) Loop::Advance(GameRun::frame);
}

void Steer(int side) {
    Press(0, side < 0);
    Press(1, side > 0);
}

void SteerByThumbs(bool wanted) {
    Steer(0);
    areThumbs = wanted;
}

void Idle(RaceController&) {}

void ObeyHints(RaceController&) {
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
            Advance(Random::Range(0.25f, 0.8f));
            Hold(hint.key, hint.seconds * Random::Range(0.7f, 1.6f));
        }
}

namespace {

// What else is on the road, as seen from the player's lane.
struct Seen {
    float ahead, side, closing;  // metres, metres from the middle of the lane, m/s
};

class Eyes {
public:
    explicit Eyes(RaceController& race) : me(Me(race)) {
        for (auto* car : Scenes::FindAll<TrafficCarControl>())
            if (!car->isCrashed) things.push_back(&car->Object());
        for (auto* thing : Scenes::FindAll<ObstacleControl>()) things.push_back(&thing->Object());
        for (auto& bot : race.BotCars())
            if (!race.RaceData()->BotMembers().front()->IsGhost) things.push_back(&bot->controlComp->Object());
    }
    std::vector<Seen> Look(std::map<SceneObject*, Vector3>& before, float since) {
        constexpr float Far = 170, Behind = 12;
        std::vector<Seen> seen;
        for (SceneObject* thing : things) {
            Vector3 place = thing->Position(), way = place - me.MainPosition();
            auto known = before.find(thing);
            Vector3 speed = known == before.end() ? Vector3(0) : (place - known->second) / since;
            before[thing] = place;
            if (Length(way) > Far) continue;
            float time = me.trajectoryTime, along = Dot(way, me.Object().ForwardAxis());
            if (along > 0) me.Trajectory->GetClosestPosition(place, me.trajectoryTime, time);
            auto lane = me.Trajectory->GetTransformByTime(time);
            float ahead = along > 0 ? (time - me.trajectoryTime) * me.Trajectory->Distance() : along;
            if (ahead < -Behind) continue;
            seen.push_back({ahead, Dot(place - lane.position, lane.rotation * Right),
                            me.Speed() - Dot(speed, lane.rotation * Forward)});
        }
        return seen;
    }

private:
    PlayerCarControl& me;
    std::vector<SceneObject*> things;
};

// How much a way to this side of the lane would cost: what stands there, and what is hit on the way there.
float Cost(float side, float now, const std::vector<Seen>& seen) {
    constexpr float Width = 2.3f, Length = 5.5f, Sideways = 4;  // metres, metres, m/s
    float cost = 0.02f * std::abs(side - now), crossing = std::abs(side - now) / Sideways + 0.3f;
    for (auto& thing : seen) {
        bool isThere = std::abs(thing.side - side) < Width;
        bool isOnTheWay = thing.side > std::min(side, now) - Width && thing.side < std::max(side, now) + Width;
        bool isBeside = std::abs(thing.ahead) < Length;
        if (!isBeside && (thing.ahead < 0 || thing.closing <= 0.5f)) continue;
        float seconds = isBeside ? 0 : (thing.ahead - Length) / thing.closing;
        bool isInOwnWay = std::abs(thing.side - now) < Width;
        if (isThere && seconds < 5) cost += 5 - seconds;
        if (isOnTheWay && !isInOwnWay && seconds < crossing) cost += 20;
    }
    return cost;
}

// Sideways places of what lies ahead to be picked up.
std::vector<float> Prizes(PlayerCarControl& me) {
    constexpr float Far = 120;
    std::vector<float> sides;
    std::vector<Vector3> places;
    for (auto* prize : Scenes::FindAll<PrizeTrigger>()) places.push_back(prize->Object().Position());
    for (auto* lane : Scenes::FindAll<NitroLaneTrigger>()) places.push_back(lane->Object().Position());
    for (Vector3 place : places) {
        Vector3 way = place - me.MainPosition();
        if (Length(way) > Far || Dot(way, me.Object().ForwardAxis()) < 0) continue;
        float time = me.trajectoryTime;
        me.Trajectory->GetClosestPosition(place, time, time);
        auto lane = me.Trajectory->GetTransformByTime(time);
        sides.push_back(Dot(place - lane.position, lane.rotation * Right));
    }
    return sides;
}
float Gain(float side, const std::vector<float>& prizes) {
    return std::ranges::any_of(prizes, [&](float prize) { return std::abs(prize - side) < 1; }) ? 1.5f : 0;
}

}  // namespace

Driver GoodDriver(bool onlySteers) {
    struct Mind {
        std::map<SceneObject*, Vector3> places;
        float sinceLook = 1, wanted = 0;
        bool isFree = false;
    };
    auto mind = std::make_shared<Mind>();
    return [mind, onlySteers](RaceController& race) {
        constexpr float Reaction = 0.24f, Near = 0.35f, EnoughNitro = 0.35f, Step = 0.9f;
        PlayerCarControl& me = Me(race);
        mind->sinceLook += GameRun::frame;
        if (mind->sinceLook >= Reaction) {
            auto seen = Eyes(race).Look(mind->places, mind->sinceLook);
            mind->sinceLook = 0;
            auto prizes = Prizes(me);
            float now = me.currentTrajectoryOffset, least = 1000;
            for (float side = -me.offsetLeft + 1.6f; side < me.offsetRight - 1.5f; side += Step)
                if (float cost = Cost(side, now, seen) - Gain(side, prizes); cost < least)
                    least = cost, mind->wanted = side;
            mind->isFree = least < 2;
        }
        float missing = mind->wanted - me.trajectoryOffset;
        Steer(missing < -Near ? -1 : missing > Near ? 1 : 0);
        if (onlySteers) return;
        // A bend asks for a drift, and pays for it.
        if (mind->isFree && me.CanDrift() && !me.isDrifting && !me.isNitro) Drift(me, !me.CanDriftLeft);
        if (mind->isFree && !me.isDrifting && me.GetCarModifier<NitroCarModifier>()->Percents() > EnoughNitro)
            me.ActivateNitro();
    };
}

void Shift(RaceController& race) {
    auto* panel = Scenes::FindFirst<RaceDragController>();
    if (panel && ContextOf<RaceDragContext>(panel->Object())->IsTimeToShift)
        Me(race).ApplyTransmission(Me(race).currentGearIndex + 1);
}

Driver ShiftWell() {
    static constexpr float Reaction = 0.5f;  // seconds
    return [isWarm = false](RaceController& race) mutable {
        PlayerCarControl& me = Me(race);
        if (!isWarm) me.carParams->grip += ConfigurationsExtensions::GetConstantFloat("dragMinigameAddon");
        isWarm = true;
        Shift(race);
        if (race.TrackTime() > Reaction) me.ActivateNitro();  // comes once
    };
}

void Drift(CarControl& me, bool isRight) {
    me.car->Dispatch(isRight ? EventTypeConstants::DRIFT_RIGHT : EventTypeConstants::DRIFT_LEFT);
}

void Swing(RaceController& race) {
    constexpr float Wide = 30;  // degrees
    PlayerCarControl& me = Me(race);
    Steer(me.CanDriftRight ? 1 : me.CanDriftLeft ? -1 : 0);
    if (!me.isDrifting || std::abs(me.driftingForcedAngle) > Wide) Drift(me, me.driftingForcedAngle <= 0);
}

Driver BestDriver(const RaceData& race) {
    return race.Type == RaceType::Drag ? ShiftWell() : race.Type == RaceType::Drift ? Swing : GoodDriver();
}

// A hint stops the race until its key is pressed.
static void RefuseToWait() {
    auto* hint = Scenes::FindFirst<TutorialUi>();
    throw std::runtime_error("the race stands still" + (hint ? ", nobody answers " + hint->Object().name : ""));
}

Result Drive(const Ptr<RaceData>& description, const Driver& driver) {
    constexpr double Patience = 5;  // seconds, to read a hint
    RaceController& race = Begin(description);
    Result result;
    PlayerCarControl& me = Me(race);
    float time = 0, steady = 0, before = me.Speed();
    double moved = Time::Real();
    while (race.Phase() == RacePhase::Go && time < 200) {
        driver(race);
        Loop::Advance(GameRun::frame);
        time += Time::Delta();
        if (Time::Delta() > 0) moved = Time::Real();
        if (Time::Real() - moved > Patience) RefuseToWait();
        result.topSpeed = std::max(result.topSpeed, me.Speed());
        if (std::abs(me.Speed() - before) < 0.5f * GameRun::frame) steady += Time::Delta();
        before = me.Speed();
    }
    Steer(0);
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
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    SeriesUtils::GenerateSeriesRivals(car, series);
    Ptr<RaceData> race = RaceGenerators::OfSeries(series)(car, SeriesUtils::HandOutRivals(), false);
    return race;
}

namespace {

template <class Config>
const Ptr<Config>& AnyOf(const List<Ptr<Config>>& all) {
    return all[static_cast<size_t>(Random::Range(0, all.Count()))];
}

using Maker = Ptr<RaceData> (*)(const Ptr<CarData>& car);
constexpr Maker Others[] = {
    RaceGenerators::GenerateRaceTutorial,
    [](auto&) { return RaceGenerators::GenerateDuelRace(); },
    [](auto&) { return RaceGenerators::GenerateRace(AnyOf(GlobalData::Configurations->TestDrive)); },
    [](auto& car) {
        Profile().PvpLastSlot = PvpUtils::GetPvpRival(PvpSlotEnum::Slot01);  // the race's prize is its stake
        return RaceGenerators::GeneratePvpRace(*Profile().PvpLastSlot, car);
    },
    [](auto& car) {
        return RaceGenerators::GenerateChampionshipRace(*AnyOf(GlobalData::Configurations->Championship), car);
    },
    [](auto& car) {
        return RaceGenerators::GenerateRace(AnyOf(GlobalData::Configurations->Tournament), TournamentData(), car);
    }};

}  // namespace

Ptr<RaceData> RaceOfAnyKind(int turn) {
    constexpr RaceOrigin Series[] = {RaceOrigin::CrowdRaces, RaceOrigin::TimeTrials,  RaceOrigin::GhostRaces,
                                     RaceOrigin::DragRacers, RaceOrigin::DriftTrains, RaceOrigin::DragNRace};
    const size_t index = static_cast<size_t>(turn) / 2;
    return turn % 2 ? Others[index % std::size(Others)](UserProfileExtensions::GetActiveCar(User()))
                    : SeriesRace(Series[index % std::size(Series)], Random::Range(0, 7));
}

}  // namespace Figures
