#pragma once

#include <deque>

#include "engine/ui/Label.h"
#include "game/Game.h"
#include "game/car/RaceEvents.h"

namespace Game {

// Short messages over a race: announcements on a big line, money and counters on a small one. Each waits for its turn.
class RaceEventMessageController : public Component {
public:
    Ref<Label> messageText, messageTextBig;  // on plates with an AnimationController: 0 shows, 1 hides
    float MessageLifetime = 3;
    Color MoneyColor{1, 0.73f, 0.18f};
    void Show(RaceEventMessageType type, const List<std::string>& values);

    void OnCreated() override;
    TYPE_OF(RaceEventMessageController, Component)

private:
    struct MessageInfo {
        std::string text;
        RaceEventMessageType type;
        bool CanFollow(const MessageInfo& other) const;  // shown in its place, without a new entrance
    };
    using Queue = std::deque<MessageInfo>;
    Task<> RunLine(Ref<Label> line, Queue* queue);
    Queue queueBig, queueSmall;
};

}  // namespace Game
