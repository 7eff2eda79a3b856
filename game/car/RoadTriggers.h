#pragma once

#include "engine/core/Events.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"
#include "game/rules/RaceData.h"

// The invisible boxes across a road. Some act by themselves when a car enters them, the others are read by the cars.
namespace Game {

enum class Sides { left = -1, right = 1 };
ENUM(Sides)
enum class TriggerProducer { any, player, bot };
ENUM(TriggerProducer)

// Lets one rival catch up, or holds it back.
class BotNichtTrigger : public Component {
public:
    int botId = 0;
    float weightDifferece = 1, parametersDifference = 1;
    TYPE_OF(BotNichtTrigger, Component)
};

// Where one rival uses its nitro. No road places it yet.
class BotNitroTrigger : public Component {
public:
    int botId = 0;
    TYPE_OF(BotNitroTrigger, Component)
};

// Where cars brake by themselves.
class BrakeTrigger : public Component {
public:
    float resultSpeed = 0;                                    // m/s, at the end of the box
    float CalculateBrakingByCurrentSpeed(float speed) const;  // m/s^2
    TYPE_OF(BrakeTrigger, Component)
};

// A good place for nitro, or for a drift to one side; its tag tells.
class PlayerHintTrigger : public Component {
public:
    int TrackDirection = 0;  // a Sides, 0 for nitro
    TYPE_OF(PlayerHintTrigger, Component)
};

class TutorialTrigger : public Component {
public:
    int id = 0;  // of the step
    TYPE_OF(TutorialTrigger, Component)
};

// Something to pick up, that turns about itself.
class PrizeTrigger : public Component {
public:
    Ptr<RaceBonusPrize> prize;
    void Init();
    void OnFrame() override;
    void OnContactEnter(const Contact& contact) override;  // the player's car takes it
    TYPE_OF(PrizeTrigger, Component)

private:
    Ref<SceneObject> prizeObject;
};

class CheckpointTrigger : public Component {
public:
    void Init();
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(CheckpointTrigger, Component)
};

// One of a row; every car that passes is served.
class NitroLaneTrigger : public Component {
public:
    void Init(const NitroLane& nitroLane);
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(NitroLaneTrigger, Component)

private:
    float amount = 0;
};

// Sets the traffic off that waits for it, once.
class TrafficTrigger : public Component {
public:
    int id = 0;
    TriggerProducer producer = TriggerProducer::any;  // whose car it takes
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(TrafficTrigger, Component)
};

class PrizeObtainedEvent : public Event {
public:
    static constexpr const char* PRIZE_OBTAINED = "PrizeObtained";
    explicit PrizeObtainedEvent(Ptr<RaceBonusPrize> prize) : Event(PRIZE_OBTAINED), Prize(std::move(prize)) {}
    Ptr<RaceBonusPrize> Prize;
};
class CheckpointObtainedEvent : public Event {
public:
    static constexpr const char* CHECKPOINT_OBTAINED = "CheckpointObtained";
    CheckpointObtainedEvent() : Event(CHECKPOINT_OBTAINED) {}
};
class SlalomObtainedEvent : public Event {  // a car of the traffic was passed closely
public:
    static constexpr const char* SLALOM_OBTAINED = "SlalomObtained";
    SlalomObtainedEvent() : Event(SLALOM_OBTAINED) {}
};
class TutorialTriggerEvent : public Event {  // the player has come to that step of the tutorial race
public:
    static constexpr const char* ID = "TutorialTrigger";
    explicit TutorialTriggerEvent(int step) : Event(ID), Step(step) {}
    int Step;
};
class TrafficTriggerEvent : public Event {  // a car has entered the trigger of that id
public:
    static constexpr const char* RUN = "run";
    explicit TrafficTriggerEvent(int id) : Event(RUN), Id(id) {}
    int Id;
};

}  // namespace Game
