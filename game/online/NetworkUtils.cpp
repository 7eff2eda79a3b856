#include "game/online/NetworkUtils.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "engine/ui/RichText.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/online/NetworkManager.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceData.h"
#include "game/ui/UiController.h"

namespace Game::NetworkUtils {

static void Tell(const std::string& text, const std::string& asker = "NetworkUtils") {
    Console::Log("[" + asker + "] " + text, ConsoleChannelType::Network);
}
static void TellTime(const std::string& step, double start, const std::string& asker) {
    Tell(step + ToText(Borrow(static_cast<float>(Time::Real() - start))), asker);
}

// Who stops waiting takes the dialog away: nothing else would, and not all of them have a button.
struct ShownError {
    Hold<DialogController> dialog;
    ~ShownError() {
        if (dialog->IsOpened()) dialog->Close(false);
    }
};

Task<bool> ShowError(std::string dialog, bool canLeave) {
    UiController* ui = UiController::Instance();
    // Two may ask a server that is silent. The player answers once, and both try again.
    SceneObject* same = ui->AlwaysOverlayCanvas->FindChild(dialog);
    if (Hold<DialogController> open = same ? same->Find<DialogController>() : nullptr; open && open->IsOpened()) {
        co_await open->Wait();
        co_return true;
    }
    ShownError shown{ui->ShowDialog(dialog, *ui->AlwaysOverlayCanvas)};
    SceneObject* leave = shown.dialog->Object().FindChild("Frame/Body/Leave");
    if (leave) leave->SetActive(canLeave);
    co_await shown.dialog->Wait();
    co_return shown.dialog->Result;
}

static bool IsReachable() {
    return NetworkManager::Instance()->IsLocal() || NetworkManager::CheckNetworkHardwareConnection();
}
static Task<> WaitForNetwork() {
    while (!IsReachable()) co_await ShowError("ErrorInternetDisabled");
}

// Whatever the backend says, it tells the time: without it the game's clock would fall back to 1970. And no save could
// be read again that was written after the year 9999.
static bool IsAnswer(const Ptr<Response>& reply) {
    static const int64_t latest = DateTime(9999, 1, 1).UnixSeconds();
    return reply && reply->status == 0 && reply->timestamp > 0 && reply->timestamp < latest;
}

Task<Ptr<RequestHandler>> Send(Ptr<Request> request) {
    Ptr<RequestHandler> handler;
    do {
        handler = NetworkManager::Instance()->Queue(request);
        co_await handler->WaitInCoroutine();
    } while (handler->IsDropped());
    co_return handler;
}

// None when the server gave no answer; the log knows why.
template <class T>
static Task<Ptr<T>> Try(Ptr<Request> request, std::string step, std::string asker = "NetworkUtils") {
    double start = Time::Real();
    Ptr<RequestHandler> handler = co_await Send(request);
    TellTime(step, start, asker);
    Ptr<T> reply = handler->GetResult<T>();
    if (IsAnswer(reply)) co_return reply;
    Tell(reply ? "Server returned error " + reply->error : "Response is null", asker);
    co_return nullptr;
}

template <class T>
Task<Ptr<T>> AskOnce(Ptr<Request> request, std::string step, std::string asker) {
    Ptr<T> reply = co_await Try<T>(request, step, asker);
    if (!reply) co_await ShowError("ErrorServerTimeout");
    co_return reply;
}

template <class T>
Task<Ptr<T>> Ask(Ptr<Request> request, std::string step, std::string asker) {
    Ptr<T> reply;
    while (!reply) {
        double start = Time::Real();
        co_await WaitForNetwork();
        TellTime("CheckConnections ", start, asker);
        reply = co_await AskOnce<T>(request, step, asker);
    }
    co_return reply;
}

template <class T>
Task<Ptr<T>> AskOrLeave(Ptr<Request> request, std::string step) {
    for (;;) {
        double start = Time::Real();
        while (!IsReachable()) {
            bool goesOn = co_await ShowError("ErrorInternetDisabled", true);
            if (!goesOn) co_return nullptr;
        }
        TellTime("CheckConnections ", start, "NetworkUtils");
        Ptr<T> reply = co_await Try<T>(request, step);
        if (reply) co_return reply;
        bool isAgain = co_await ShowError("ErrorServerTimeout", true);
        if (!isAgain) co_return nullptr;
    }
}
template Task<Ptr<ResponseTopPlayers>> AskOrLeave(Ptr<Request>, std::string);
template Task<Ptr<ResponseTopPlayersHeavyData>> AskOrLeave(Ptr<Request>, std::string);

// For the start and the return of the game.
template Task<Ptr<ResponseGetParameters>> Ask(Ptr<Request>, std::string, std::string);
template Task<Ptr<ResponseGetParameters>> AskOnce(Ptr<Request>, std::string, std::string);

static Task<> TakeTime(Task<Ptr<Response>> asking) {
    Ptr<Response> reply = co_await asking;
    NetworkManager::Instance()->isGivenUp = !reply;
    if (reply) GameDateTime::Initialize(reply->timestamp);
}

// Who plays on without a silent server isn't asked before and after each race, and doesn't wait for it either.
Task<> UpdateTime() {
    auto* network = NetworkManager::Instance();
    if (!network->isOnline) co_return;
    const std::string step = "Syncronize time ";
    Ptr<Request> request = New<RequestGetParameters>(network->apiVersion, List<std::string>());
    if (network->isGivenUp)
        network->StartTask(TakeTime(Try<Response>(request, step)));
    else
        co_await TakeTime(AskOrLeave<Response>(request, step));
}

// Names from outside have any length; a plate in the race grows with its name.
static std::string Shortened(const std::string& name) {
    constexpr int Longest = 12;  // letters, like the player's own
    return ToUtf8(FromUtf8(name).substr(0, Longest));
}

// None for one that this game can't show: another version may know other cars.
static Ptr<RaceMember> ToRival(const ResponseMatchmaking::ResponseMatchmakingData& opponent) {
    try {
        auto info = New<RaceMemberInfo>();
        Ptr<CarData> car = ForeignCar(FromJson<CarData>(opponent.cardata_best));
        FromJson(opponent.race_info, *info);
        info->Nickname = Shortened(info->Nickname);
        std::erase_if(info->UpgradeCards, [](auto& card) { return !card || !DataModelUtils::GetConfig(*card); });
        return car ? RaceMember::Make(car, RaceMemberType::Bot, info) : nullptr;
    } catch (const Engine::Error& error) {
        Console::Warning(std::string("[NetworkUtils] A rival can't be read: ") + error.what(),
                         ConsoleChannelType::Network);
        return nullptr;
    }
}

Task<List<Ptr<RaceMember>>> GetSeriesRivals() {
    List<Ptr<RaceMember>> rivals;
    auto* network = NetworkManager::Instance();
    if (!network->isOnline || network->isGivenUp) co_return rivals;
    Ptr<Request> request = New<RequestMatchmaking>(LeagueUtils::Rating(), network->socialPlatform);
    Ptr<ResponseMatchmaking> reply = co_await AskOrLeave<ResponseMatchmaking>(request, "Request matchmaking time ");
    NetworkManager::Instance()->isGivenUp = !reply;
    if (!reply) co_return rivals;
    for (auto& opponent : reply->opponents)
        if (Ptr<RaceMember> rival = ToRival(opponent)) rivals.push_back(rival);
    co_return rivals;
}

}  // namespace Game::NetworkUtils
