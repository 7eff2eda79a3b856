#include "game/online/NetworkMessages.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"

namespace Game {

ENUM_VALUES(SocialNetworkType, NONE, GOOGLE_PLAY, APPLE, STEAM, XIAOMI, FACEBOOK)

FIELDS(NetworkEvent, (rid, Json("@rid")), (type, Json("@type")))

FIELDS(Request, (service, Json("@service")))
FIELDS(RequestAuth, uid, sn_uid, sn_id)
FIELDS(RequestGetParameters, (parameters, Json("params")))
FIELDS(RequestMatchmaking, rating, client_origin)
FIELDS(RequestTopPlayers, id, origin, metric, ascending, count)
FIELDS(RequestTopPlayersHeavyData, id, origin, metric, uid)
FIELDS(RequestTopPlayersUpdate, id, metric, value, origin, (light_data, EmptyText()), (heavy_data, EmptyText()))

FIELDS(RequestGetPlayerParam, keys, uid)
FIELDS(RequestSetPlayerParam)

FIELDS(Response, (timestamp, Json("@timestamp")), (status, Json("@status")), (error, Json("@error")))
FIELDS(ResponseAuth, uid)
FIELDS(ResponseGetParameters, (parameters, Json("params")))
FIELDS(ResponseMatchmaking::ResponseMatchmakingData, rating_points, race_info, cardata_best)
FIELDS(ResponseMatchmaking, opponents)
FIELDS(ResponseTopPlayers::ResponseTopData, uid, place, value, light_data)
FIELDS(ResponseTopPlayers, top, player)
FIELDS(ResponseTopPlayersHeavyData, heavy_data)
FIELDS(ResponseGetPlayerParam)
FIELDS(NetworkEventMsg, msg)

Request::Request(const char* type, const char* service, bool isAuthenticationRequired)
    : service(service), isAuthenticationRequired(isAuthenticationRequired) {
    this->type = type;
}

RequestAuth::RequestAuth(const std::string& playerId, const std::string& accountId, SocialNetworkType platform)
    : RequestOf("AuthRequest", "auth", false), uid(playerId), sn_uid(accountId) {
    if (!accountId.empty()) sn_id = platform;
}

RequestGetParameters::RequestGetParameters(const std::string& apiVersion, const List<std::string>& patterns)
    : RequestOf("GetGameParamsRequest", "admin", false) {
    for (auto& pattern : patterns) parameters.push_back(Format(pattern, apiVersion));
}

RequestMatchmaking::RequestMatchmaking(int rating, SocialNetworkType origin)
    : RequestOf("MatchmakingRequest", "pvp", true), rating(rating), client_origin(origin) {}

RequestTopPlayers::RequestTopPlayers(const std::string& id, int origin, bool ascending, int count)
    : RequestOf("ChampionshipTopRequest", "championship", true),
      id(id),
      origin(origin),
      ascending(ascending),
      count(count) {}

RequestTopPlayersHeavyData::RequestTopPlayersHeavyData(const std::string& id, const std::string& playerId, int origin)
    : RequestOf("ChampionshipHeavyDataRequest", "championship", true), id(id), origin(origin), uid(playerId) {}

RequestTopPlayersUpdate::RequestTopPlayersUpdate(const std::string& id, int origin, const std::string& light,
                                                 const std::string& heavy)
    : RequestOf("UpdateChampionshipRequest", "championship", true),
      id(id),
      origin(origin),
      light_data(light),
      heavy_data(heavy) {}

RequestGetPlayerParam::RequestGetPlayerParam(const std::string& uid, const List<std::string>& keys)
    : RequestOf("GetSlotRequest", "slot", true), keys(keys), uid(uid) {}

RequestSetPlayerParam::RequestSetPlayerParam(const std::map<std::string, std::string>& parameters)
    : Request("SetSlotRequest", "slot", true), parameters(parameters) {}

std::string RequestSetPlayerParam::ToText() const {
    auto message = nlohmann::json::parse(SerializeExtensions::Serialize(*this));
    message["params"] = nlohmann::json::object();
    for (auto& [name, value] : parameters) message["params"][name] = nlohmann::json::parse(value);
    return message.dump();
}

Ptr<ResponseGetPlayerParam> ResponseGetPlayerParam::Read(const std::string& text) {
    auto message = nlohmann::json::parse(text, nullptr, false);
    if (!message.is_object()) return nullptr;
    auto reply = SerializeExtensions::Deserialize<ResponseGetPlayerParam>(text);
    if (auto values = message.find("params"); values != message.end() && values->is_object())
        for (auto& [name, value] : values->items()) reply->parameters[name] = value.dump();
    return reply;
}

}  // namespace Game
