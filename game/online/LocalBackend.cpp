#include "game/online/LocalBackend.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Championships.h"
#include "game/rules/SeasonBoards.h"

namespace Game {

namespace {

int64_t Now() { return GameDateTime::UtcNow().UnixSeconds(); }

// Others begin a season about where the player begins it.
BoardCrowd CrowdLikeThePlayer(const std::string& board) {
    using enum EnumLeadersTab;
    const UserData& user = User();
    auto value = [&](EnumLeadersTab tab) { return SeasonBoards::Of(tab).value(user); };
    auto championship = Championships::OfBoard(board);  // where the best car that may enter counts
    int allowed = championship ? Championships::BestCog(*championship) : 0;
    return BoardCrowd::For(board, {.leaguePoints = value(LeaguePoints),
                                   .carCog = allowed > 0 ? allowed : value(Cars),
                                   .garageCog = value(GarageCarsCOG),
                                   .experience = value(PlayersExp)});
}

// The entries in it are lost, but those of this season come again from the profile. In memory they would be lost with
// every start. Another user's file is none that the game can go on with, either.
void SetAsideIfDamaged(const std::string& path) {
    bool isForeign = access(path.c_str(), F_OK) == 0 && access(path.c_str(), R_OK | W_OK) != 0;
    if (!isForeign && !Database::IsDamaged(path)) return;
    Console::Error("[LocalBackend] the boards can't be read and begin anew");
    std::rename(path.c_str(), (path + ".unreadable").c_str());
    for (const char* beside : {"-wal", "-shm"}) std::remove((path + beside).c_str());
}

}  // namespace

void LocalBackend::Open() {
    std::string path = GlobalSettings::PATH_DATA + "Boards.db", created = ToText(Profile().Created);
    // Clearing the save takes the file away.
    bool isHere = service && file == path && (isInMemory || std::filesystem::exists(path));
    if (isHere && created == stamp) return;
    service.reset();
    file = path;
    stamp = created;
    SetAsideIfDamaged(path);
    auto open = [&](const std::string& where) {
        service = std::make_unique<BackendService>(
            BackendService::Settings{.file = where, .now = Now, .crowd = CrowdLikeThePlayer, .parameters = {}});
        session = service->Owner(created);
    };
    try {
        open(path);
        isInMemory = false;
    } catch (const DatabaseError& fault) {
        Console::Error(std::string("[LocalBackend] ") + fault.what());
        open(":memory:");
        isInMemory = true;
    }
}

std::string LocalBackend::Answer(const std::string& message) {
    Open();
    return service->Answer(message, session);
}

}  // namespace Game
