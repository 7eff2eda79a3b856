#include "game/race/RaceMemberMarkerController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/car/CarControl.h"
#include "game/car/TrajectoryController.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(RaceMemberMarkerController, Nickname, Text, place, group, plate)
FIELDS(JammerMarkerController, maxRectangleSize, inputXOffsetSpeed, aimSpeed, maxOffsetDelta)
FIELDS(JammerTargetMarkerController, dumpening)

namespace {

constexpr float Edge = 0.04f;  // of the screen, that markers keep free

// From the middle of the canvas, in its units.
Vector2 OnCanvas(const SceneObject& object, Vector3 viewport) {
    Vector2 size = Canvas::Of(object)->Size();
    return {(Clamp(viewport.x, Edge, 1 - Edge) - 0.5f) * size.x, (Clamp01(viewport.y) - 0.5f) * size.y};
}

// At the lower edge the tachometer has the middle, and nitro the right corner. Buttons to drive with take the rest.
Vector2 BesideGauges(Vector2 place, bool isLeft) {
    using enum CarInputMode;
    constexpr float Nearest = 180, Farthest = 270, Buttons = 108;  // from the middle; from the edge
    const CarInputMode mode = GlobalData::GameSettings->InputMode;
    const bool hasButtons =
        mode == ButtonsFull || mode == ButtonsFull2 || mode == AccelSteer_ButtonsND || mode == JoystickSteer_ButtonsND;
    return {isLeft ? Clamp(place.x, -Farthest, -Nearest) : Clamp(place.x, Nearest, Farthest),
            place.y + (hasButtons ? Buttons : 0)};
}

}  // namespace

void RaceMemberMarkerController::Initialize(const Ptr<Car>& source, const Ptr<Car>& compared,
                                            const Ptr<RaceMember>& member) {
    Source = source;
    toCompare = compared;
    Nickname->SetText(member->Info->Nickname);
    group->SetActive(false);
}

void RaceMemberMarkerController::OnLateFrame() {
    constexpr float FarBehind = 0.3f;
    auto car = Source.Lock();
    auto player = toCompare.Lock();
    if (!car || !player) return;
    bool isThere = car->sceneObject && car->sceneObject->IsActive();
    float gap = car->controlComp->trackProgressTime - player->controlComp->trackProgressTime;
    bool isShown = isThere && gap > -FarBehind && (gap >= 0 || IsNearestBehind(gap));
    if (!isShown) return group->SetActive(false);
    ShowTexts(gap);
    Follow(gap);
    const bool hasPlace = RaceController::Instance()->RaceData()->Type != RaceType::Drift;
    const bool hasName = gap < 0 || !IsCovered(group->Get<RectTransform>().AnchoredPosition(), gap);
    Nickname->Object().SetActive(hasName);
    group->SetActive(hasName || hasPlace);
}

// There it would be half covered by the name of a rival ahead, nearer than its own. What was covered needs some more
// room to come back, or it would blink.
bool RaceMemberMarkerController::IsCovered(Vector2 place, float gap) {
    const float more = isCovered ? 8 : 0;
    const float wide = 100 + more, high = 22 + more;  // of a plate, on the canvas
    float player = toCompare->controlComp->trackProgressTime;
    isCovered = std::ranges::any_of(Object().Parent()->FindAll<RaceMemberMarkerController>(), [&](auto* other) {
        auto car = other->Source.Lock();
        if (other == this || !car || !other->group->IsActive()) return false;
        float ahead = car->controlComp->trackProgressTime - player;
        Vector2 between = other->group->template Get<RectTransform>().AnchoredPosition() - place;
        return ahead > 0 && (gap < 0 || ahead < gap) && std::abs(between.x) < wide && std::abs(between.y) < high;
    });
    return isCovered;
}

// Of those behind only one is told: they all stand at the lower edge. It changes only when another is clearly nearer.
bool RaceMemberMarkerController::IsNearestBehind(float gap) const {
    constexpr float Clearly = 0.001f;  // some 2 m
    const float player = toCompare->controlComp->trackProgressTime;
    auto lead = [](auto& marker) { return marker.group->IsActive() ? Clearly : 0; };
    return std::ranges::none_of(Object().Parent()->FindAll<RaceMemberMarkerController>(), [&](auto* other) {
        auto car = other->Source.Lock();
        if (other == this || !car || !car->sceneObject || !car->sceneObject->IsActive()) return false;
        float behind = car->controlComp->trackProgressTime - player;
        return behind < Clearly - lead(*this) && behind + lead(*other) > gap + lead(*this);
    });
}

void RaceMemberMarkerController::ShowTexts(float gap) {
    auto* race = RaceController::Instance();
    if (race->RaceData()->Type == RaceType::Drift) return Text->SetText("");
    float metres = -gap * TrajectoryController::Instance()->TrackDistance();
    Text->SetText(gap < 0 ? std::to_string(static_cast<int>(metres)) + " " + LocalizationManager::Get("meters") : "");
    float progress = Source->controlComp->trackProgressTime;
    auto ahead = std::ranges::count_if(race->CarsList(),
                                       [&](auto& car) { return car->controlComp->trackProgressTime > progress; });
    place->SetText(std::to_string(ahead + 1));
}

void RaceMemberMarkerController::Follow(float gap) {
    constexpr float Roof = 1.82f, Smallest = 0.3f, Shrinking = 15;
    constexpr float Lost = 0.05f, Seen = 0.2f, Aside = 0.06f;  // of the screen, where a car behind leaves it
    auto* camera = Camera::Main();
    if (!camera) return;
    Vector3 road = Source->sceneObject->Position(), wheels = camera->ToViewport(road),
            roof = camera->ToViewport(road + Up * Roof);
    if (wheels.z < 0) wheels.x = 1 - wheels.x, wheels.y = roof.y = 0;  // behind the camera sides are exchanged
    group->SetLocalScale(Vector3(gap < 0 ? 1 : Clamp(1 - Shrinking * gap, Smallest, 1.f)));
    float half = plate->Get<RectTransform>().Width() / 2, most = Canvas::Of(*group)->Size().x / 2 - half;
    constexpr float Clearly = 2;  // metres, half a lane: who follows the player keeps his side of the gauges
    float aside = Dot(road - camera->Object().Position(), camera->Object().RightAxis());
    if (std::abs(aside) > Clearly) isLeft = aside < 0;
    Vector2 above = OnCanvas(*group, roof), below = BesideGauges(OnCanvas(*group, {wheels.x, 0, 0}), isLeft);
    above.x = Clamp(above.x, -most, most);
    // Who falls behind keeps it over his roof until he is out of sight or it would hide another, then it waits below.
    float inside = std::min(wheels.x, 1 - wheels.x);
    float seen = gap >= 0 ? 1 : Clamp01((wheels.y - Lost) / (Seen - Lost)) * Clamp01(1 + inside / Aside);
    Vector2 place = Lerp(below, above, seen);
    group->Get<RectTransform>().SetAnchoredPosition(gap < 0 && IsCovered(place, gap) ? below : place);
}

// ------------------------------------------------------------------------------------------------------------- jammer

void JammerMarkerController::OnCreated() {
    auto& rect = Object().Get<RectTransform>();
    originalPosition = rect.AnchoredPosition();
    originalSize = rect.SizeDelta();
    maxRectangleSize -= originalSize.x;
}

void JammerMarkerController::OnFrame() {
    auto* race = RaceController::Instance();
    float charge = race->JammerCharge(), steering = race->PlayerCar()->controlComp->steeringInput;
    float step = inputXOffsetSpeed * Time::Delta();
    float wanted = steering == 0 ? 0 : -Sign(steering) * maxOffsetDelta;
    inputXOffset = MoveTowards(inputXOffset, wanted, step);
    aimOffsetAngle = Repeat(aimOffsetAngle + aimSpeed * Time::Delta(), 360);
    float angle = aimOffsetAngle * DegreesToRadians;
    Vector2 circle = Vector2(std::cos(angle), std::sin(angle)) * maxOffsetDelta;

    auto& rect = Object().Get<RectTransform>();
    rect.SetSizeDelta(originalSize + Vector2(maxRectangleSize * (1 - charge)));
    rect.SetAnchoredPosition(Lerp(originalPosition + circle + Vector2(inputXOffset, 0), originalPosition, charge));
}

void JammerTargetMarkerController::OnFrame() {
    auto* camera = Camera::Main();
    if (!camera) return;
    auto& rect = Object().Get<RectTransform>();
    Vector3 car = camera->ToViewport(RaceController::Instance()->PlayerCar()->sceneObject->Position());
    Vector2 now = rect.AnchoredPosition();
    rect.SetAnchoredPosition(Lerp(now, {OnCanvas(Object(), car).x, now.y}, dumpening * Time::Delta()));
}

}  // namespace Game
