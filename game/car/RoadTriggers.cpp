#include "game/car/RoadTriggers.h"

#include <cmath>

#include "engine/core/Time.h"
#include "game/car/BotCarControl.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

ENUM_VALUES(Sides, left, right)
ENUM_VALUES(TriggerProducer, any, player, bot)
FIELDS(BotNitroTrigger, botId)
FIELDS(BotNichtTrigger, botId, weightDifferece, parametersDifference)
FIELDS(BrakeTrigger, resultSpeed)
FIELDS(PlayerHintTrigger, TrackDirection)
FIELDS(TutorialTrigger, id)
FIELDS(PrizeTrigger)
FIELDS(CheckpointTrigger)
FIELDS(NitroLaneTrigger)
FIELDS(TrafficTrigger)

namespace {

constexpr Vector3 AboveRoad(0, 1.1f, 0);

template <class Control>
Control* CarOf(const Contact& contact) {
    return contact.other.FindInParents<Control>();
}

// None, with a warning, when there is no such model: the trigger works without.
SceneObject* Show(SceneObject& parent, const std::string& model) {
    auto source = ResourcesManager::LoadCache<Template>(model);
    return source ? &Instantiate(source, &parent) : nullptr;
}

const char* ModelOf(const std::string& prize) {
    if (prize == RaceBonusPrize::SILVER) return "prize_silver";
    if (prize == RaceBonusPrize::GOLD) return "prize_gold";
    if (prize == RaceBonusPrize::NITRO) return "prize_nitro";
    if (prize == RaceBonusPrize::TIME) return "prize_time";
    if (prize == RaceBonusPrize::CHIP) return "prize_chip";
    return nullptr;
}

}  // namespace

float BrakeTrigger::CalculateBrakingByCurrentSpeed(float speed) const {
    if (speed < resultSpeed) return 0;
    return std::abs(resultSpeed * resultSpeed - speed * speed) / (2 * Object().Get<BoxCollider>().size.z);
}

void PrizeTrigger::Init() {
    const char* model = ModelOf(prize->id);
    if (!model) return;
    prizeObject = Show(Object(), std::string("Prefabs/Prizes/") + model);
    if (prizeObject) prizeObject->SetLocalPosition(AboveRoad);
}
void PrizeTrigger::OnFrame() {
    constexpr float DegreesPerSecond = 300;
    if (prizeObject)
        prizeObject->SetLocalRotation(prizeObject->LocalRotation() * AngleAxis(Time::Delta() * DegreesPerSecond, Up));
}
void PrizeTrigger::OnContactEnter(const Contact& contact) {
    if (!CarOf<PlayerCarControl>(contact)) return;
    EventManager::DispatchEvent(PrizeObtainedEvent(prize));
    Object().SetActive(false);
}

void CheckpointTrigger::Init() {
    if (SceneObject* model = Show(Object(), "Prefabs/Checkpoints/Checkpoint")) model->SetLocalPosition(AboveRoad);
}
void CheckpointTrigger::OnContactEnter(const Contact& contact) {
    if (!CarOf<PlayerCarControl>(contact)) return;
    EventManager::DispatchEvent(CheckpointObtainedEvent());
    Object().SetActive(false);
}

void NitroLaneTrigger::Init(const NitroLane& nitroLane) {
    amount = nitroLane.amount;
    SceneObject* model = Show(Object(), "Prefabs/Prizes/prize_nitro_lane");
    if (!model) return;
    model->SetLocalPosition({0, 0.2f, 0});
    model->SetLocalRotation(NoRotation);
}
void NitroLaneTrigger::OnContactEnter(const Contact& contact) {
    auto* control = CarOf<CarControl>(contact);
    auto nitro = control ? control->GetCarModifier<NitroCarModifier>() : nullptr;
    if (!nitro) return;
    nitro->RestorePercents(amount / 100);
    if (dynamic_cast<PlayerCarControl*>(control))
        EventManager::DispatchEvent(PrizeObtainedEvent(New<RaceBonusPrize>(RaceBonusPrize::NITRO_LANE, amount)));
}

void TrafficTrigger::OnContactEnter(const Contact& contact) {
    auto* car = CarOf<CarControl>(contact);
    bool isPlayer = dynamic_cast<PlayerCarControl*>(car), isBot = dynamic_cast<BotCarControl*>(car);
    if ((isPlayer && producer != TriggerProducer::bot) || (isBot && producer != TriggerProducer::player)) {
        EventManager::DispatchEvent(TrafficTriggerEvent(id));
        Object().SetActive(false);
    }
}

}  // namespace Game
