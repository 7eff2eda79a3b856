#include "game/online/RequestHandler.h"

#include "game/frame/Console.h"

namespace Game {

void RequestHandler::Start(std::function<std::string()> exchange) {
    stage = Stage::Running;
    Tasks::StartFree(Run(Ptr<RequestHandler>(shared_from_this()), std::move(exchange)));
}

Task<> RequestHandler::Run(Ptr<RequestHandler> handler, std::function<std::string()> exchange) {
    try {
        handler->result = co_await OnThread(exchange);
    } catch (const std::exception& fault) {
        Console::Error(std::string("[NetworkManager] Exception ") + fault.what(), ConsoleChannelType::Network);
    }
    handler->stage = Stage::Over;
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
