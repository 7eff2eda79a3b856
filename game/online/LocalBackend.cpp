#include "game/online/LocalBackend.h"

#include <filesystem>

#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Championships.h"
#include "game/rules/SeasonBoards.h"

namespace Game {

namespace {

int64_t Now() { return (GameDateTime::UtcNow() - DateTime(1970, 1, 1)).ticks / TimeSpan::PerSecond; }

// Others begin a season about where the player begins it.
BoardCrowd CrowdLikeThePlayer(const std::string& board) {
    using enum EnumLeadersTab;
    const UserData& user = *GlobalData::UserProfile;
    auto value = [&](EnumLeadersTab tab) { return SeasonBoards::Of(tab).value(user); };
    auto championship = Championships::OfBoard(board);  // where the best car that may enter counts
    int allowed = championship ? Championships::BestCog(*championship) : 0;
    return BoardCrowd::For(board, {.leaguePoints = value(LeaguePoints),
                                   .carCog = allowed > 0 ? allowed : value(Cars),
                                   .garageCog = value(GarageCarsCOG),
                                   .experience = value(PlayersExp)});
}

}  // namespace

void LocalBackend::Open() {
    std::string path = GlobalSettings::PATH_DATA + "Boards.db";
    // Clearing the save takes the file away.
    if (service && file == path && (isInMemory || std::filesystem::exists(path))) return;
    service.reset();
    stamp.clear();
    file = path;
    BackendService::Settings settings{.file = path, .now = Now, .crowd = CrowdLikeThePlayer, .parameters = {}};
    try {
        service = std::make_unique<BackendService>(settings);
        isInMemory = false;
    } catch (const DatabaseError& fault) {
        Console::Error(std::string("[LocalBackend] ") + fault.what());
        settings.file = ":memory:";
        service = std::make_unique<BackendService>(settings);
        isInMemory = true;
    }
}

std::string LocalBackend::Answer(const std::string& message) {
    Open();
    std::string created = ToText(GlobalData::UserProfile->UserProfileData->Created);
    if (created != stamp) session = service->Owner(created);
    stamp = created;
    return service->Answer(message, session);
}

}  // namespace Game
