#include "game/online/NetworkUtils.h"

#include "engine/core/Time.h"
#include "game/frame/ApplicationManager.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/online/NetworkManager.h"
#include "game/ui/UiController.h"

namespace Game::NetworkUtils {

static void Tell(const std::string& text) { Console::Log("[NetworkUtils] " + text, ConsoleChannelType::Network); }

// Tells how long a step took, and begins the next one.
static void TellTime(const char* step, double& start) {
    Tell(step + ToText(Borrow(static_cast<float>(Time::Real() - start))));
    start = Time::Real();
}

static Task<> ShowError(std::string dialog) {
    UiController* ui = UiController::Instance();
    auto shown = ui->ShowDialog(dialog, *ui->AlwaysOverlayCanvas);
    co_await shown->Wait();
}

// Sends the request again and again until the backend answers with success.
template <class T>
static Task<Ptr<T>> Ask(Ptr<Request> request, const char* step) {
    for (double start = Time::Real();;) {
        while (!NetworkManager::CheckNetworkHardwareConnection()) co_await ShowError("ErrorInternetDisabled");
        TellTime("CheckConnections ", start);
        Ptr<RequestHandler> handler = NetworkManager::Instance()->Queue(request);
        co_await handler->WaitInCoroutine();
        TellTime(step, start);
        Ptr<T> reply = handler->GetResult<T>();
        if (reply && reply->status == 0) co_return reply;
        if (reply) Tell("Server returned error " + reply->error);
        co_await ShowError("ErrorServerTimeout");
    }
}

Task<> UpdateTime() {
    if (!ApplicationManager::Instance()->isOnline) co_return;
    Ptr<Request> request = New<RequestGetParameters>(NetworkManager::Instance()->apiVersion, List<std::string>());
    Ptr<Response> reply = co_await Ask<Response>(request, "Syncronize time ");
    GameDateTime::Initialize(reply->timestamp);
}

}  // namespace Game::NetworkUtils
