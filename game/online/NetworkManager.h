#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/core/DateTime.h"
#include "game/frame/Singleton.h"
#include "game/online/NetworkMessages.h"
#include "game/online/RequestHandler.h"
#include "game/online/SocialNetworkType.h"

namespace Game {

class BackendConnection;
class LocalBackend;

// The game's only way to its backend: requests wait in a queue, and one at a time is sent by a worker. Addresses and
// version stand in "Settings", section "Online". Where no address stands the game answers itself, in the same frame.
class NetworkManager : public Singleton<NetworkManager> {
public:
    std::string urlDebug, urlRelease;  // ws:// or wss://
    bool isRelease = true;             // which of the two, and which of the player's ids belongs to it
    std::string apiVersion;
    bool isOnline = false;             // configuration and versions come from the backend
    bool isOnlineMatchmaking = false;  // and rivals
    SocialNetworkType socialPlatform = SocialNetworkType::GOOGLE_PLAY;
    float timeoutSeconds = 60;  // of a request from its queueing, and of every attempt to connect
    bool isGivenUp = false;     // by the player, until it answers again

    const std::string& Url() const { return isRelease ? urlRelease : urlDebug; }
    bool IsLocal() const { return Url().empty(); }
    bool KeepsBoards() const;  // false while the game's own can't be read or written, as on a full disk
    Ptr<RequestHandler> Queue(const Ptr<Request>& request);
    void CleanPendingRequests();  // those that wait: they are over at once, and say that they were dropped
    // Whether the device has a network at all, or needs none; says nothing about the backend. A test puts its own
    // answer here.
    static bool (*CheckNetworkHardwareConnection)();
    static DateTime GetNetworkTime();  // the device's, by a public server; waits for it: for a worker
    std::string ParameterName(const std::string& pattern) const;  // {0}: the version, as in the replies

    NetworkManager();
    ~NetworkManager() override;
    void OnCreated() override;
    void OnFrame() override;
    void OnQuit() override { running.Cancel(); }  // the process waits for its workers
    void OnDestroyed() override;
    TYPE_OF(NetworkManager, Component)

private:
    void StartRequest(RequestHandler& handler);
    void OnSocialAccountChanged() { ++accountChanges; }

    std::deque<Ptr<RequestHandler>> requestsQueued;  // oldest first
    Ptr<RequestHandler> requestInProgress;
    std::shared_ptr<BackendConnection> connection;  // only the worker of the request in progress touches it
    std::unique_ptr<LocalBackend> local;
    Cancellation running;
    int accountChanges = 0;  // a login counts for the account that it was made with
};

}  // namespace Game
