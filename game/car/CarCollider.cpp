#include "game/car/CarCollider.h"

#include <utility>

#include "engine/core/Time.h"
#include "game/car/BotCarControl.h"
#include "game/car/Car.h"
#include "game/car/CarSeparation.h"
#include "game/car/ObstacleControl.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RaceRun.h"
#include "game/car/TrafficCarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/Sparks.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceData.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarCollider)
FIELDS(PlayerCarCollider)
FIELDS(BotCarCollider)

// ------------------------------------------------------------------------------------------------- what all cars do

void CarCollider::Init(const Ptr<Car>& owner) {
    car = owner;
    carControl = owner->controlComp;
    carClassConfig = ConfigurationsExtensions::GetClassConfiguration(*owner->carData);

    const CarElement* form = owner->FindElement(CarElementType::collider);
    Bounds bounds = form ? form->MeshBounds() : Bounds();
    Vector3 rotationPoint = owner->FindElement(CarElementType::rotationPoint)->ElementTransform().position;
    Vector3 centre = bounds.Centre() - rotationPoint, least = bounds.min - rotationPoint,
            most = bounds.max - rotationPoint;
    float height = (bounds.Size() - rotationPoint).y;
    carControl->halfWidth = most.x;
    carControl->nose = most.z;

    auto& box = Object().Add<BoxCollider>();
    box.isTrigger = true;
    bool isEnd = carSideType == SideTypes::Front || carSideType == SideTypes::Back;
    box.size = isEnd ? Vector3(1, height, 0.5f) : Vector3(0.1f, height, 3);
    box.centre = carSideType == SideTypes::Front  ? Vector3(centre.x, centre.y, most.z)
                 : carSideType == SideTypes::Back ? Vector3(centre.x, centre.y, least.z)
                 : carSideType == SideTypes::Left ? Vector3(least.x, centre.y, centre.z)
                                                  : Vector3(most.x, centre.y, centre.z);
}

void CarCollider::Push(float side) {
    CarControl& me = *carControl;
    constexpr float Wanted = 5;  // metres
    const float room = CarSeparation::RoomBeside(*car.Lock(), side);
    me.trajectoryOffset = me.currentTrajectoryOffset + side * std::min(room, Wanted);
    me.currentTrajectoryOffset += side * std::min(room, PUSH);
}

void CarCollider::SlowDown(ObstacleType type) {
    const CarClassConfig& config = *carClassConfig;
    float factor = type == ObstacleType::Type1   ? config.collision_trash_1
                   : type == ObstacleType::Type2 ? config.collision_trash_2
                                                 : config.collision_trash_3;
    SlowDown(carControl->Speed(), factor);
}

void CarCollider::SlowDown(float from, float factor) {
    carControl->SetSpeed(from * factor);
    carControl->CountSlowingHit();
}

bool CarCollider::IsNew(SceneObject& thing) {
    Ref<SceneObject> touched = thing;
    if (Extensions::Contains(collidedWithCache, touched)) return false;
    collidedWithCache.push_back(touched);
    return true;
}

bool CarCollider::HitObstacle(const Contact& contact) {
    auto* obstacle = contact.other.FindInParents<ObstacleControl>();
    if (!obstacle || !IsNew(obstacle->Object())) return false;
    obstacle->Crash(1, *car->sceneObject);
    SlowDown(obstacle->data.type);
    constexpr float Ahead = 2;
    constexpr int Sparks = 50;
    Vector3 place = contact.other.Object().Position() + Object().ForwardAxis() * Ahead;
    if (auto* emitter = SparksEmitter::Instance())
        emitter->EmitCollisionSparks({.position = place}, car->sceneObject->EulerAngles(), Sparks);
    return true;
}

void CarCollider::HitCar(const CarCollider& other, float speedFactor) {
    using enum SideTypes;
    SideTypes own = carSideType, its = other.carSideType;
    if (own == Front && its != Front) {
        SlowDown(other.Control().Speed(), speedFactor);
        if (its == Back)
            carControl->SetAcceleration(0);
        else
            Push(its == Left ? -1 : 1);
    } else if (own == Back && (its == Left || its == Right))
        carControl->trajectoryOffset = carControl->currentTrajectoryOffset + (its == Left ? -3.f : 3.f);
    else if (own == Left && (its == Right || its == Front))
        Push(1);
    else if (own == Right && (its == Left || its == Front))
        Push(-1);
}

// ------------------------------------------------------------------------------------------------------------ player

void PlayerCarCollider::Init(const Ptr<Car>& owner) {
    CarCollider::Init(owner);
    std::string blueprint = ConfigurationsExtensions::GetStockConfiguration(*owner->carData)->blueprintId;
    if (auto resource = Extensions::Find(GlobalData::Configurations->Resources_dic, blueprint))
        carRarity = resource->rarity;

    bool isEnd = carSideType == SideTypes::Front || carSideType == SideTypes::Back;
    SceneObject& effect = ResourcesManager::InstantiateCachePrefab(Object(), "fxCollision/prefab/{0}",
                                                                   isEnd ? "FxSparks02" : "FxSparks01");
    effect.SetLocalPosition(Object().Get<BoxCollider>().centre);
    sparks = effect.Get<FxSparks01>();
}

void PlayerCarCollider::StartCollisionSparksSparks() {
    if (sparks->IsRunningFx()) return;
    sparks->StartContact();
    Invoke(&PlayerCarCollider::StopSparks, SPARKS_ANIMATION_TIME);
}
void PlayerCarCollider::StopSparks() { sparks->StopContact(); }

float PlayerCarCollider::AwayFromWall(const Contact& contact) const {
    const std::string& tag = contact.other.Object().tag;
    return tag == Tags::ROAD_BORDER_LEFT && carSideType == SideTypes::Left     ? 1
           : tag == Tags::ROAD_BORDER_RIGHT && carSideType == SideTypes::Right ? -1
                                                                               : 0;
}

// Between a wall and a rival it would be thrown to and fro, so it runs along the wall until there is room.
void PlayerCarCollider::LeaveWall(float side) {
    if (CarSeparation::RoomBeside(*car.Lock(), side) >= PUSH) Push(side);
}

void PlayerCarCollider::OnContactStay(const Contact& contact) {
    const CarControl& me = *carControl;
    const float side = AwayFromWall(contact), wall = side > 0 ? me.offsetLeft : me.offsetRight;
    const bool isSteeredIntoIt = -side * me.currentTrajectoryOffset > wall - me.halfWidth;
    if (side == 0 || !isSteeredIntoIt) return;
    LeaveWall(side);
    StartCollisionSparksSparks();
}

void PlayerCarCollider::OnContactEnter(const Contact& contact) {
    const std::string& tag = contact.other.Object().tag;
    if (const float side = AwayFromWall(contact); side != 0)
        LeaveWall(side);
    else if (tag == Tags::OBSTACLES) {
        if (HitObstacle(contact)) Damage();
        return;
    } else if (auto* traffic = tag == Tags::TRAFFIC ? contact.other.FindInParents<TrafficCarControl>() : nullptr) {
        if (!IsNew(traffic->Object())) return;
        SlowDown(traffic->type);
        if (!std::exchange(traffic->isCounted, true)) CountTraffic();
    } else if (auto* other = contact.other.Find<CarCollider>())
        HitCar(*other, carClassConfig->collision_me_to_opponent);
    else
        return;
    StartCollisionSparksSparks();
    Damage();
}

void PlayerCarCollider::Damage() {
    PlayerCarDamageEvent event(0);
    EventManager::DispatchEvent(event);
    car->Dispatch(event);
}

void PlayerCarCollider::CountTraffic() {
    ProfileData& profile = Profile();
    for (const std::string& subject : {carClassConfig->id, carRarity})
        UserProfileExtensions::UpdateQuestDeltaProgress(profile, "kill_traffic", {"car", subject}, 1);
}

// ------------------------------------------------------------------------------------------------------------ rivals

void BotCarCollider::OnContactEnter(const Contact& contact) {
    const std::string& tag = contact.other.Object().tag;
    if (tag == Tags::OBSTACLES)
        HitObstacle(contact);
    else if (auto* traffic = tag == Tags::TRAFFIC ? contact.other.FindInParents<TrafficCarControl>() : nullptr) {
        if (IsNew(traffic->Object())) SlowDown(traffic->type);
    } else if (auto* other = contact.other.Find<CarCollider>()) {
        if (IsKnockedOutBy(*other))
            KnockOut();
        else
            HitCar(*other, carClassConfig->collision_opponent_to_me);
    }
}

bool BotCarCollider::IsKnockedOutBy(const CarCollider& other) const {
    using enum SideTypes;
    bool isBesides =
        (carSideType == Left && other.carSideType == Right) || (carSideType == Right && other.carSideType == Left);
    return isBesides && IsEnabled() && dynamic_cast<PlayerCarControl*>(&other.Control()) &&
           RaceRun::Current()->Description().Goal.Type == RaceGoalType::DestroyRivals;
}

void BotCarCollider::KnockOut() {
    float side = carSideType == SideTypes::Left ? 1.f : -1.f;
    SetEnabled(false);
    dynamic_cast<BotCarControl&>(*carControl).Crash();
    carControl->isOverrun = false;
    carControl->currentTrajectoryOffset += side * 10;
    carControl->trajectoryOffset = carControl->currentTrajectoryOffset + side * 3;
    EventManager::DispatchEvent(EventTypeConstants::BOT_CAR_DAMAGE);
}

}  // namespace Game
