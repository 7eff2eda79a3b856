#pragma once

#include <memory>
#include <string>

#include "engine/core/Cancellation.h"
#include "engine/network/WebSocket.h"
#include "game/online/NetworkMessages.h"

namespace Game {

// The websocket to the backend and what it remembers. Runs on a worker, one request at a time, and touches nothing else
// of the game.
class BackendConnection {
public:
    static constexpr int retryTimes = 3;

    // What the main thread hands over with each request.
    struct Terms {
        std::string url;
        bool isRelease = false;
        std::string playerId;  // as the profile has it
        std::string accountId;
        SocialNetworkType platform = SocialNetworkType::NONE;
        int accountChange = 0;      // a login made before the last change doesn't count
        float timeoutSeconds = 60;  // of an attempt to connect
        Cancellation running;       // ends with the game
        Cancellation limit;         // of this request
    };
    // The reply's text. Empty when no attempt had success; when the last one ended in a refused login, that refusal.
    std::string Perform(Request& request, Terms terms);

private:
    bool Connect(const Terms& terms, bool force);
    void TellOnTerminal(const std::string& url, const std::string& fault);
    bool LogIn(Terms& terms, std::string& refusal);
    std::string Exchange(Request& request, const Cancellation& limit);
    static void StorePlayerId(const Terms& terms, const std::string& playerId);

    int64_t requestRid = 1;
    std::unique_ptr<WebSocket> clientWebSocket;
    std::string lastFault;  // as it was told
    bool isAuthenticated = false;
    int authenticatedChange = 0;
    std::string authenticatedPlayer;  // a new game in the same run is another one's
};

}  // namespace Game
