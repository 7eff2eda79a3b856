#include "game/frame/GameErrorEvent.h"

#include "engine/core/Errors.h"
#include "game/frame/Console.h"
#include "game/ui/UiController.h"

namespace Game {

GameErrorEvent::GameErrorEvent(std::string message, std::string details)
    : Event(ID), text(std::move(message)), techInfo(std::move(details)) {
    if (UiController::IsInstantiated()) {
        text += UiController::Instance()->ScreenLine();
        if (techInfo.empty()) techInfo = CurrentStackTrace();
    }
    Console::Error(text + "\r\n" + techInfo);
}

}  // namespace Game
