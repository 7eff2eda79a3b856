#include "game/frame/ConsoleController.h"

#include "engine/core/Time.h"
#include "game/frame/Colors.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(ConsoleController, duration)

void ConsoleController::OnStart() {
    label = FindInChildren<Label>();
    image = Find<Image>();
    if (image) image->touch = false;  // what lies below stays usable
    Hide();
}

void ConsoleController::OnEnabled() {
    Listen(EventManager::Instance(), ConsoleLogEvent::ID, &ConsoleController::OnLine);
}

void ConsoleController::OnLine(const ConsoleLogEvent& event) {
    constexpr Color DarkGrey{0.1f, 0.1f, 0.1f, 0.75f};
    if (!label || !image) return;
    label->Object().MoveToLast();
    label->SetText(event.Text);
    image->SetColour(DarkGrey);
    turnOffTimer = duration;
}

void ConsoleController::OnFrame() {
    if (turnOffTimer > 0 && (turnOffTimer -= Time::RealDelta()) <= 0) Hide();
}

void ConsoleController::Hide() {
    turnOffTimer = 0;
    if (label) label->SetText("");
    if (image) image->SetColour(Colors::blackclear);
}

}  // namespace Game
