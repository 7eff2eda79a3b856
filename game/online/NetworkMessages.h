#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Type.h"
#include "game/Game.h"
#include "game/data/SerializeExtensions.h"
#include "game/online/SocialNetworkType.h"

// Every exchange with the backend: one JSON text there, one back. What starts with @ in the JSON is common to all.
// BackendService answers them by their type, one row each; NetworkUtils asks for the screens.
namespace Game {

struct NetworkEvent {
    int64_t rid = 0;  // counts up with every message sent
    std::string type;
    virtual ~NetworkEvent() = default;
    TYPE(NetworkEvent)
};

struct Request : NetworkEvent {
    std::string service;
    bool isAuthenticationRequired = false;  // the connection logs in first; not sent
    virtual std::string ToText() const = 0;
    TYPE(Request)
    using TypeBase = NetworkEvent;

protected:
    Request(const char* type, const char* service, bool isAuthenticationRequired);
};

// A request that is sent as its fields are.
template <class T>
struct RequestOf : Request {
    std::string ToText() const override { return SerializeExtensions::Serialize(static_cast<const T&>(*this)); }
    using TypeBase = Request;

protected:
    using Request::Request;
};

struct RequestAuth : RequestOf<RequestAuth> {
    std::string uid;     // the player's id on the server; empty for a new player
    std::string sn_uid;  // of the account signed in to the platform's game services
    SocialNetworkType sn_id = SocialNetworkType::NONE;
    RequestAuth(const std::string& playerId, const std::string& accountId, SocialNetworkType platform);
    TYPE(RequestAuth)
};

struct RequestGetParameters : RequestOf<RequestGetParameters> {
    List<std::string> parameters;
    RequestGetParameters(const std::string& apiVersion, const List<std::string>& patterns);  // {0}: the version
    TYPE(RequestGetParameters)
};

struct RequestMatchmaking : RequestOf<RequestMatchmaking> {
    int rating;
    SocialNetworkType client_origin;
    RequestMatchmaking(int rating, SocialNetworkType origin);
    TYPE(RequestMatchmaking)
};

struct RequestTopPlayers : RequestOf<RequestTopPlayers> {
    std::string id;  // of the board
    int origin;
    std::string metric = "default";
    bool ascending;
    int count;
    RequestTopPlayers(const std::string& id, int origin, bool ascending, int count);
    TYPE(RequestTopPlayers)
};

struct RequestTopPlayersHeavyData : RequestOf<RequestTopPlayersHeavyData> {
    std::string id;
    int origin;
    std::string metric = "default";
    std::string uid;  // whose details
    RequestTopPlayersHeavyData(const std::string& id, const std::string& playerId, int origin);
    TYPE(RequestTopPlayersHeavyData)
};

struct RequestTopPlayersUpdate : RequestOf<RequestTopPlayersUpdate> {
    std::string id;
    std::string metric = "default";
    int value = 0;
    int origin;
    std::string light_data;  // JSON texts: what a row shows, and the details, if the board keeps any
    std::string heavy_data;
    RequestTopPlayersUpdate(const std::string& id, int origin, const std::string& light, const std::string& heavy);
    TYPE(RequestTopPlayersUpdate)
};

// What the server keeps for a player by name: any JSON, here as its text. No part of the game needs it yet.
struct RequestGetPlayerParam : RequestOf<RequestGetPlayerParam> {
    List<std::string> keys;
    std::string uid;  // whose; empty for the player's own
    explicit RequestGetPlayerParam(const List<std::string>& keys) : RequestGetPlayerParam("", keys) {}
    RequestGetPlayerParam(const std::string& uid, const List<std::string>& keys);
    TYPE(RequestGetPlayerParam)
};

struct RequestSetPlayerParam : Request {
    std::map<std::string, std::string> parameters;
    explicit RequestSetPlayerParam(const std::map<std::string, std::string>& parameters);
    std::string ToText() const override;  // throws when a value is no JSON
    TYPE(RequestSetPlayerParam)
    using TypeBase = Request;
};

struct Response : NetworkEvent {
    int64_t timestamp = 0;  // the server's time, Unix seconds
    int64_t status = 0;     // 0 is success
    std::string error;
    TYPE(Response)
    using TypeBase = NetworkEvent;
};

struct ResponseAuth : Response {
    std::string uid;
    TYPE(ResponseAuth)
    using TypeBase = Response;
};

struct ResponseGetParameters : Response {
    std::map<std::string, std::string> parameters;  // under the names that were sent
    TYPE(ResponseGetParameters)
    using TypeBase = Response;
};

struct ResponseMatchmaking : Response {
    struct ResponseMatchmakingData {
        int rating_points = 0;
        std::string race_info;     // JSON of a RaceMemberInfo
        std::string cardata_best;  // JSON of a CarData
        TYPE(ResponseMatchmakingData)
    };
    List<ResponseMatchmakingData> opponents;
    TYPE(ResponseMatchmaking)
    using TypeBase = Response;
};

struct ResponseTopPlayers : Response {
    struct ResponseTopData {
        std::string uid;
        int place = 0;  // from 1; 0 for a player who is not on the board
        int value = 0;
        std::string light_data;
        TYPE(ResponseTopData)
    };
    List<ResponseTopData> top;
    Ptr<ResponseTopData> player;  // who asked
    TYPE(ResponseTopPlayers)
    using TypeBase = Response;
};

struct ResponseTopPlayersHeavyData : Response {
    std::string heavy_data;
    TYPE(ResponseTopPlayersHeavyData)
    using TypeBase = Response;
};

struct ResponseGetPlayerParam : Response {
    std::map<std::string, std::string> parameters;
    static Ptr<ResponseGetPlayerParam> Read(const std::string& text);  // none when it can't be read
    TYPE(ResponseGetPlayerParam)
    using TypeBase = Response;
};

// A message without a purpose of its own; none is sent or expected.
struct NetworkEventMsg : NetworkEvent {
    std::string msg;
    TYPE(NetworkEventMsg)
    using TypeBase = NetworkEvent;
};

}  // namespace Game
