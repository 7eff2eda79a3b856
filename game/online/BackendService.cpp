#include "game/online/BackendService.h"

#include <openssl/rand.h>

#include <limits>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "game/frame/Extensions.h"
#include "game/online/TopPlayerData.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/RaceData.h"
#include "game/rules/Seasons.h"

namespace Game {

namespace {

constexpr const char* PlayerTables = R"(
    CREATE TABLE IF NOT EXISTS players (secret TEXT PRIMARY KEY, public TEXT UNIQUE NOT NULL) WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS slots (player TEXT, name TEXT, value TEXT NOT NULL, PRIMARY KEY (player, name))
        WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS owner (stamp TEXT NOT NULL);
)";

enum Status { Success, Error, UnknownPlayer, NotLoggedIn };

constexpr size_t LongestName = 100;  // bytes, of a slot or a parameter

struct Refusal {
    Status status;
    std::string text;
};

std::string NewId() {  // 128 random bits
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Refusal{Error, "no id can be made"};
    std::string id;
    for (unsigned char byte : bytes) id += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return id;
}

// What a message says, or a refusal that names what is wrong with it.
class Asked {
    using Json = nlohmann::json;

public:
    explicit Asked(const Json& json) : json(json) {}

    std::string Text(const char* name, size_t longest) const {
        const Json& value = Member(name);
        if (value.is_null()) return "";
        if (!value.is_string() || value.get_ref<const std::string&>().size() > longest) Refuse(name);
        return value;
    }
    int Int(const char* name) const {
        const Json& value = Member(name);
        if (!value.is_number_integer()) Refuse(name);
        if (value.is_number_unsigned() && value.get<uint64_t>() > std::numeric_limits<int>::max()) Refuse(name);
        int64_t number = value;
        if (number < std::numeric_limits<int>::min() || number > std::numeric_limits<int>::max()) Refuse(name);
        return static_cast<int>(number);
    }
    bool Bool(const char* name) const {
        const Json& value = Member(name);
        return value.is_boolean() ? value.get<bool>() : (Refuse(name), false);
    }
    List<std::string> Texts(const char* name) const {
        constexpr size_t Most = 32;
        const Json& values = Member(name);
        List<std::string> texts;
        if (!values.is_array() || values.size() > Most) Refuse(name);
        for (const Json& value : values) {
            if (!value.is_string() || value.get_ref<const std::string&>().size() > LongestName) Refuse(name);
            texts.push_back(value);
        }
        return texts;
    }
    const Json& Member(const char* name) const {
        static const Json none;
        auto found = json.find(name);
        return found == json.end() ? none : *found;
    }
    [[noreturn]] static void Refuse(const char* name) { throw Refusal{Error, std::string("wrong \"") + name + "\""}; }

private:
    const Json& json;
};

// Deeper texts than the game's would take all of the stack when they are written again, and thousands of lists and
// records keep everybody waiting while they are read.
void CheckShape(const std::string& text) {
    constexpr int Deepest = 16, Most = 1000;
    JsonShape shape = ShapeOfJson(text);
    if (shape.depth > Deepest || shape.count > Most) throw Refusal{Error, "too deep or too many lists"};
}

nlohmann::json Parse(const std::string& text) {
    CheckShape(text);
    return nlohmann::json::parse(text, nullptr, false);
}

void CheckObject(const std::string& text, const char* name) {
    if (!Parse(text).is_object()) Asked::Refuse(name);
}

}  // namespace

// One message of one player.
class BackendService::Desk {
    using Json = nlohmann::json;

public:
    Desk(BackendService& service, Session& session) : service(service), session(session) {}

    Json Handle(const Json& message) {
        struct Row {
            const char* type;
            bool needsLogin;
            Json (Desk::*answer)(const Asked& asked);
        };
        static constexpr Row Rows[] = {
            {"AuthRequest", false, &Desk::LogIn},
            {"GetGameParamsRequest", false, &Desk::Parameters},
            {"MatchmakingRequest", true, &Desk::Rivals},
            {"ChampionshipTopRequest", true, &Desk::Top},
            {"ChampionshipHeavyDataRequest", true, &Desk::Details},
            {"UpdateChampionshipRequest", true, &Desk::Update},
            {"GetSlotRequest", true, &Desk::ReadSlots},
            {"SetSlotRequest", true, &Desk::WriteSlots},
        };
        Asked asked(message);
        std::string type = asked.Text("@type", 64);
        for (const Row& row : Rows) {
            if (type != row.type) continue;
            if (row.needsLogin && session.player.empty()) throw Refusal{NotLoggedIn, "log in first"};
            return (this->*row.answer)(asked);
        }
        throw Refusal{Error, "unknown \"@type\""};
    }

private:
    Json LogIn(const Asked& asked) {
        std::string secret = asked.Text("uid", LongestMessage);  // another server may have given it
        session.player.clear();
        if (secret.empty()) {
            constexpr int Most = 200;  // many homes may share an address
            CheckToday(Today().players >= Most, "new players");
            std::string player = NewId();
            secret = NewId();
            service.database.Run("INSERT INTO players VALUES (?, ?)", secret, player);
            session.player = player;  // from here on: a full disk makes no player
            ++Today().players;
        } else {
            Database::Rows row = service.database.Query("SELECT public FROM players WHERE secret = ?", secret);
            if (!row.Next()) throw Refusal{UnknownPlayer, "unknown player"};
            session.player = row.Text(0);
        }
        return {{"uid", secret}};
    }

    // What this player's machine has brought.
    Brought& Today() {
        DateTime today = service.Now().Date();
        if (today != service.broughtDay) service.brought.clear();
        service.broughtDay = today;
        return service.brought[session.address];
    }
    // Whoever makes up players and their entries without end fills the disk.
    void CheckToday(bool isTooMuch, const std::string& what) {
        if (session.address.empty() || !isTooMuch) return;
        Log::Warning("no more " + what + " are taken today from " + session.address);
        throw Refusal{Error, "too many " + what};
    }

    Json Parameters(const Asked& asked) {
        Json values = Json::object();
        for (const std::string& name : asked.Texts("params"))
            if (auto known = service.settings.parameters.find(name); known != service.settings.parameters.end())
                values[name] = known->second;
        return {{"params", values}};
    }

    Json Rivals(const Asked& asked) {
        constexpr size_t Count = 3, Candidates = 30;
        Json opponents = Json::array();
        for (auto& candidate : service.boards.Near(asked.Int("rating"), session.player, Candidates)) {
            if (Json rival = ToRival(candidate); !rival.is_null()) opponents.push_back(std::move(rival));
            if (opponents.size() == Count) break;
        }
        return {{"opponents", opponents}};
    }
    struct Driver {
        SeasonDefaultTopLightData light;
        SeasonDefaultTopHeavyData heavy;
    };
    // Of an entry, as the game can show him; none without a real car. Anybody may have written these texts.
    static std::optional<Driver> ReadDriver(const std::string& light, const std::string& heavy) {
        Driver driver;
        try {
            FromJson(light, driver.light);
            FromJson(heavy, driver.heavy);
            if (driver.heavy.car_data) driver.heavy.car_data = ForeignCar(*driver.heavy.car_data);
        } catch (const Engine::Error&) {
            return {};
        }
        const Ptr<CarData>& car = driver.heavy.car_data;
        if (!car || !driver.light.sn_account) return {};
        std::erase_if(driver.heavy.ucards,
                      [&](auto& card) { return !card || !Extensions::Contains(car->UpgradeCards, card->Id); });
        if (driver.heavy.ucards.size() > car->UpgradeCards.size()) driver.heavy.ucards.resize(car->UpgradeCards.size());
        return driver;
    }
    static Json ToRival(const BackendBoards::Rival& entry) {
        auto driver = ReadDriver(entry.light, entry.heavy);
        if (!driver) return nullptr;
        RaceMemberInfo info;
        info.sn_accounts = driver->light.sn_account;
        info.Flag = driver->light.flag;
        info.Nickname = driver->light.nickname;
        info.Experience = driver->light.experience;
        info.Rating = entry.value;
        info.UpgradeCards.assign(driver->heavy.ucards.begin(), driver->heavy.ucards.end());
        return {{"rating_points", entry.value},
                {"race_info", ToJson(info)},
                {"cardata_best", ToJson(*driver->heavy.car_data)}};
    }

    std::string BoardName(const Asked& asked, bool isEntry = false) {
        std::string id = asked.Text("id", 64);
        bool isName = !id.empty() && id.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_-") == id.npos;
        if (isName && service.settings.isShared) {
            auto state = Seasons::GetTopState(id, service.Now());
            isName = state == Seasons::TopState::Open || (state == Seasons::TopState::Over && !isEntry);
        }
        if (!isName) Asked::Refuse("id");
        return id;
    }

    static Json ToRow(const BackendBoards::Entry& entry) {
        return {{"uid", entry.uid}, {"place", entry.place}, {"value", entry.value}, {"light_data", entry.light_data}};
    }
    Json Top(const Asked& asked) {
        std::string board = BoardName(asked);
        bool ascending = asked.Bool("ascending");
        Json top = Json::array();
        for (auto& entry : service.boards.Top(board, ascending, std::clamp(asked.Int("count"), 0, 100)))
            top.push_back(ToRow(entry));
        return {{"top", top}, {"player", ToRow(service.boards.Find(board, session.player, ascending))}};
    }

    Json Details(const Asked& asked) {
        return {{"heavy_data", service.boards.Details(BoardName(asked), asked.Text("uid", 64))}};
    }

    Json Update(const Asked& asked) {
        CheckToday(Today().bytes >= service.settings.mostBytes, "entries");
        std::string light = asked.Text("light_data", 4 << 10), heavy = asked.Text("heavy_data", 48 << 10);
        std::string board = BoardName(asked, true);
        int value = asked.Int("value");
        if (BackendBoards::KeepsLowest(board) && value < 1) Asked::Refuse("value");  // nobody could be faster
        CheckObject(light, "light_data");
        if (!heavy.empty()) CheckObject(heavy, "heavy_data");
        if (!heavy.empty() && service.settings.isShared) {  // his value counts all the same
            auto driver = ReadDriver(light, heavy);
            heavy = driver ? ToJson(driver->heavy) : "";
        }
        service.boards.Update(board, session.player, value, light, heavy);
        Today().bytes += light.size() + heavy.size();
        return Json::object();
    }

    Json ReadSlots(const Asked& asked) {
        std::string player = asked.Text("uid", 64);
        if (player.empty()) player = session.player;
        Json values = Json::object();
        for (const std::string& name : asked.Texts("keys")) {
            if (values.contains(name)) continue;  // a long value takes milliseconds to read
            Database::Rows row =
                service.database.Query("SELECT value FROM slots WHERE player = ? AND name = ?", player, name);
            if (row.Next()) values[name] = Json::parse(row.Text(0));
        }
        return {{"params", values}};
    }
    Json WriteSlots(const Asked& asked) {
        constexpr int Most = 32;
        const Json& values = asked.Member("params");
        if (!values.is_object() || values.size() > Most) Asked::Refuse("params");
        Database::Step step(service.database);
        for (auto& [name, value] : values.items()) {
            if (name.size() > LongestName) Asked::Refuse("params");
            service.database.Run("INSERT OR REPLACE INTO slots VALUES (?, ?, ?)", session.player, name, value.dump());
        }
        {
            Database::Rows row = service.database.Query(
                "SELECT COUNT(*), SUM(LENGTH(CAST(value AS BLOB))) FROM slots WHERE player = ?", session.player);
            if (row.Next() && (row.Int(0) > Most || row.Int(1) > int64_t{LongestMessage})) Asked::Refuse("params");
        }
        step.Commit();
        return Json::object();
    }

    BackendService& service;
    Session& session;
};

BackendService::BackendService(Settings given)
    : settings(std::move(given)),
      database(settings.file),
      boards(database, settings.crowd, [this](const std::string& board) {
          return !settings.isShared || Seasons::GetTopState(board, Now()) == Seasons::TopState::Open;
      }) {
    database.Script(PlayerTables);
    if (!settings.now) settings.now = [] { return DateTime::UtcNow().UnixSeconds(); };
}

DateTime BackendService::Now() const { return DateTime::FromUnix(settings.now()); }

std::string BackendService::Answer(const std::string& message, Session& session) {
    using Json = nlohmann::json;
    Json reply = Json::object(), asked;
    auto refuse = [&](Status status, const std::string& text) { reply = {{"@status", status}, {"@error", text}}; };
    try {
        if (message.size() > LongestMessage) throw Refusal{Error, "too long"};
        asked = Parse(message);
        if (!asked.is_object()) throw Refusal{Error, "no JSON object"};
        reply = Desk(*this, session).Handle(asked);
        reply["@status"] = Success;
    } catch (const Refusal& refusal) {
        refuse(refusal.status, refusal.text);
    } catch (const std::exception& fault) {
        Log::Warning(std::string("[BackendService] ") + fault.what());
        refuse(Error, "the server has a fault");
    }
    if (asked.is_object())
        for (const char* name : {"@rid", "@type"})
            if (auto found = asked.find(name); found != asked.end() && !found->is_structured()) reply[name] = *found;
    reply["@timestamp"] = settings.now();
    return reply.dump(-1, ' ', false, Json::error_handler_t::replace);
}

BackendService::Session BackendService::Owner(const std::string& stamp) {
    const std::string owner = "owner";
    std::string last;
    {
        Database::Rows row = database.Query("SELECT stamp FROM owner");
        if (row.Next()) last = row.Text(0);
    }
    if (last != stamp) {
        boards.Forget(owner);
        Database::Step step(database);
        database.Run("DELETE FROM owner");
        database.Run("INSERT INTO owner VALUES (?)", stamp);
        step.Commit();
    }
    return {owner};
}

}  // namespace Game
