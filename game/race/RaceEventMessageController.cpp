#include "game/race/RaceEventMessageController.h"

#include "engine/core/TextTools.h"
#include "engine/core/Time.h"
#include "game/frame/ColorUtils.h"
#include "game/ui/AnimationController.h"

namespace Game {

FIELDS(RaceEventMessageController, messageText, messageTextBig, MessageLifetime, MoneyColor)

bool RaceEventMessageController::MessageInfo::CanFollow(const MessageInfo& other) const {
    bool isUpdated = type == RaceEventMessageType::Money || type == RaceEventMessageType::Counter;
    return text == other.text || (isUpdated && type == other.type);
}

void RaceEventMessageController::OnCreated() {
    for (auto& line : {messageText, messageTextBig}) {
        line->SetText("");
        line->FindInParents<AnimationController>()->ApplyFrame(1, 1);
    }
    StartTask(RunLine(messageText, &queueSmall));
    StartTask(RunLine(messageTextBig, &queueBig));
}

void RaceEventMessageController::Show(RaceEventMessageType type, const List<std::string>& values) {
    bool isSmall = type == RaceEventMessageType::Money || type == RaceEventMessageType::Counter;
    std::string text = ToUpper(values[0]);
    if (isSmall)
        text += " <color=#" + ColorUtils::ColorToHexRGBA(MoneyColor) + ">" +
                (type == RaceEventMessageType::Money ? "+" : "") + ToUpper(values[1]) + "</color>";
    Queue& queue = isSmall ? queueSmall : queueBig;
    // Of a counter only the latest state waits: else it would go on long after what it counts is over.
    if (type == RaceEventMessageType::Counter && !queue.empty() && queue.back().type == type) queue.pop_back();
    queue.push_back({text, type});
}

Task<> RaceEventMessageController::RunLine(Ref<Label> line, Queue* queue) {
    auto& animation = *line->FindInParents<AnimationController>();
    while (true) {
        while (queue->empty()) co_await NextFrame();
        MessageInfo current = std::exchange(queue->front(), {});
        queue->pop_front();
        line->SetText(current.text);
        co_await animation.Animate(0, 0, 1);
        float left = current.type == RaceEventMessageType::Instant ? 0 : MessageLifetime;
        for (; left > 0; left -= Time::Delta()) {
            if (!queue->empty()) {
                if (!queue->front().CanFollow(current)) break;
                current = queue->front();
                queue->pop_front();
                line->SetText(current.text);
                left = MessageLifetime;
            }
            co_await NextFrame();
        }
        co_await animation.Animate(1, 0, 1);
        line->SetText("");
    }
}

}  // namespace Game
