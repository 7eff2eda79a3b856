#include "game/online/RequestHandler.h"

#include "game/data/SerializeExtensions.h"
#include "game/frame/Console.h"

namespace Game {

void RequestHandler::Start(std::function<std::string()> exchange) {
    stage = Stage::Running;
    task = Tasks::StartFree(Run(std::move(exchange)));
}

Task<> RequestHandler::Run(std::function<std::string()> exchange) {
    try {
        result = co_await OnThread(std::move(exchange));
    } catch (const std::exception& fault) {
        Console::Error(std::string("[NetworkManager] Exception ") + fault.what(), ConsoleChannelType::Network);
    }
    stage = Stage::Over;
}

Task<> RequestHandler::WaitInCoroutine() {
    Ptr<RequestHandler> self(shared_from_this());  // whoever waits may let go of it
    co_await Until([this] { return IsCompleted(); });
}

bool RequestHandler::Read(const Type& type, void* reply) const {
    try {
        return SerializeExtensions::Read(type, reply, result);
    } catch (const std::exception&) {
        return false;  // logged by the reader
    }
}

}  // namespace Game
