#include "game/online/BackendConnection.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include "game/data/GlobalData.h"
#include "game/data/SerializeExtensions.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"

namespace Game {

static void TellOfSocket(const std::string& text) {
    Console::Log("[NetworkManager] " + text, ConsoleChannelType::Network);
}
static void TellFault(const std::string& text) {
    Console::Error("[NetworkManager] " + text, ConsoleChannelType::Network);
}

std::string BackendConnection::Perform(Request& request, Terms terms) {
    std::string refusal;
    for (int i = 0; i < retryTimes && !terms.running.IsCancelled(); ++i) {
        refusal.clear();
        if (!Connect(terms, i > 0)) continue;
        try {
            bool isLoggedIn =
                isAuthenticated && authenticatedChange == terms.accountChange && authenticatedPlayer == terms.playerId;
            if (request.isAuthenticationRequired && !isLoggedIn && !LogIn(terms, refusal)) continue;
            return Exchange(request, terms.limit);
        } catch (const CancelledError&) {
            return "";
        } catch (const std::exception& fault) {
            TellFault(std::string("Exception ") + fault.what());
        }
    }
    return refusal;
}

bool BackendConnection::Connect(const Terms& terms, bool force) {
    bool isOpen = clientWebSocket && clientWebSocket->State() == WebSocketState::Open;
    if (isOpen && !force) return true;
    isAuthenticated = false;
    try {
        if (isOpen)
            clientWebSocket->Close(WebSocket::NormalClosure, terms.running.Within(1));
        else if (clientWebSocket)
            TellOfSocket(std::string("Socket status: ") + NameOf(clientWebSocket->State()));
    } catch (const std::exception&) {
        // It goes away all the same.
    }
    TellOfSocket("Socket creating new");
    clientWebSocket = std::make_unique<WebSocket>("Tls");
    try {
        TellOfSocket("Socket reopening");
        clientWebSocket->Connect(terms.url, terms.running.Within(terms.timeoutSeconds));
        lastFault.clear();
        return true;
    } catch (const CancelledError&) {
        if (!terms.running.IsCancelled()) TellOnTerminal(terms.url, "nobody answers there");
    } catch (const WebSocketError& fault) {
        TellFault(std::string("WebSocketException ") + fault.what());
        TellOnTerminal(terms.url, fault.what());
    } catch (const std::exception& fault) {
        TellFault(std::string("Exception ") + fault.what());
    }
    return false;
}

// The player's dialog only says that the server doesn't answer. Whoever set it up wants to know why, once.
void BackendConnection::TellOnTerminal(const std::string& url, const std::string& fault) {
    if (std::exchange(lastFault, fault) != fault) Log::Info("no connection to " + url + ": " + fault);
}

bool BackendConnection::LogIn(Terms& terms, std::string& refusal) {
    constexpr int UnknownPlayer = 2;
    RequestAuth request(terms.playerId, terms.accountId, terms.platform);
    std::string text = Exchange(request, terms.limit);
    Ptr<ResponseAuth> reply = SerializeExtensions::Deserialize<ResponseAuth>(text);
    if (!reply) return false;
    if (reply->status != 0) refusal = text;
    bool isForgotten = reply->status == UnknownPlayer && !terms.playerId.empty();
    isAuthenticated = reply->status == 0 && !reply->uid.empty();  // without an id it is no login
    authenticatedChange = terms.accountChange;
    if (isForgotten || isAuthenticated) {
        std::string playerId = isAuthenticated ? reply->uid : "";
        StorePlayerId(terms, playerId);
        terms.playerId = authenticatedPlayer = playerId;
    }
    return isAuthenticated;
}

std::string BackendConnection::Exchange(Request& request, const Cancellation& limit) {
    request.rid = ++requestRid;
    clientWebSocket->SendText(request.ToText(), limit);
    return clientWebSocket->Receive(limit);
}

// The profile belongs to the main thread. If another one has taken its place meanwhile, the id is not for it.
void BackendConnection::StorePlayerId(const Terms& terms, const std::string& playerId) {
    CallOnMainThread([isRelease = terms.isRelease, sent = terms.playerId, playerId] {
        if (!GlobalData::UserProfile) return;
        ProfileData& profile = Profile();
        std::string& stored = isRelease ? profile.IdRelease : profile.IdDebug;
        if (stored != sent || stored == playerId) return;
        stored = playerId;
        SaveGame();  // without it the next start would be another player's
    });
}

}  // namespace Game
