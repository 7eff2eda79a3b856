#include "game/online/NetworkManager.h"

#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "engine/network/NetworkTime.h"
#include "engine/network/WebSocket.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/BackendConnection.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/online/LocalBackend.h"
#include "game/online/OnlineSettings.h"

namespace Game {

FIELDS(NetworkManager, isOnline, isOnlineMatchmaking, socialPlatform, timeoutSeconds)

NetworkManager::NetworkManager() : local(std::make_unique<LocalBackend>()) {}
NetworkManager::~NetworkManager() = default;

void NetworkManager::OnCreated() {
    Singleton::OnCreated();
    const OnlineSettings& settings = OnlineSettings::Get();
    urlDebug = settings.UrlDebug;
    urlRelease = settings.UrlRelease;
    isRelease = settings.IsRelease;
    apiVersion = settings.ApiVersion;
    connection = std::make_shared<BackendConnection>();
    Listen(EventManager::Instance(), EventTypeConstants::SOCIAL_ACCOUNT_CHANGED,
           &NetworkManager::OnSocialAccountChanged);
}

void NetworkManager::OnDestroyed() {
    running.Cancel();  // the worker ends soon
    Singleton::OnDestroyed();
}

Ptr<RequestHandler> NetworkManager::Queue(const Ptr<Request>& request) {
    // The game itself always answers, however long a frame takes: after a machine's sleep, or while it is leaving.
    Cancellation limit = IsLocal() ? Cancellation() : running.Within(timeoutSeconds);
    return requestsQueued.emplace_back(New<RequestHandler>(request, limit));
}

void NetworkManager::CleanPendingRequests() {
    for (auto& handler : std::exchange(requestsQueued, {})) handler->Drop();
}

bool (*NetworkManager::CheckNetworkHardwareConnection)() = [] {
    return Device::IsNetworkReachable() || WebSocket::StaysOnThisMachine(Instance()->Url());
};

bool NetworkManager::KeepsBoards() const { return !IsLocal() || !local->IsInMemory(); }

DateTime NetworkManager::GetNetworkTime() {
    return AskNetworkTime(OnlineSettings::Get().NtpServer) + DateTime::LocalOffset();
}

std::string NetworkManager::ParameterName(const std::string& pattern) const { return Format(pattern, apiVersion); }

void NetworkManager::OnFrame() {
    if (!requestInProgress && !requestsQueued.empty()) {
        requestInProgress = requestsQueued.front();
        requestsQueued.pop_front();
        if (!requestInProgress->IsCompleted()) StartRequest(*requestInProgress);
    }
    if (requestInProgress && requestInProgress->IsCompleted()) requestInProgress = nullptr;
}

void NetworkManager::StartRequest(RequestHandler& handler) {
    if (IsLocal()) return handler.Answer(local->Answer(handler.request->ToText()));
    BackendConnection::Terms terms;
    terms.url = Url();
    terms.isRelease = isRelease;
    if (GlobalData::UserProfile) {
        const ProfileData& profile = Profile();
        terms.playerId = isRelease ? profile.IdRelease : profile.IdDebug;
    }
    terms.accountId = GooglePlayGamesManager::AccountId();
    terms.platform = GameSocialAccountUtils::Platform();
    terms.accountChange = accountChanges;
    terms.timeoutSeconds = timeoutSeconds;
    terms.running = running;
    terms.limit = handler.limit;
    handler.Start(
        [connection = connection, request = handler.request, terms] { return connection->Perform(*request, terms); });
}

}  // namespace Game
