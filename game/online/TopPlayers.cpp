#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/online/TopPlayerData.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/UserProfileExtensions.h"

// Leaderboards: reading them, and the player's own entries.
namespace Game::NetworkUtils {

namespace {

void TellOfBoards(const std::string& text, ConsoleChannelType channel = ConsoleChannelType::Network) {
    Console::Log("[NetworkUtils] " + text, channel);
}

bool CanUpload() {
    return HasBoards() && GameSocialAccountUtils::CanCompete() &&
           (NetworkManager::Instance()->IsLocal() || NetworkManager::CheckNetworkHardwareConnection());
}

SeasonDefaultTopLightData LightData(const CarData& car) {
    const ProfileData& profile = Profile();
    SeasonDefaultTopLightData light;
    light.sn_account = New<SocialAccountsData>(profile.SocialAccounts);
    light.flag = profile.Flag;
    light.nickname = profile.Nickname;
    light.experience = Extensions::Find(profile.Resources, ResourceIdConstants::EXPERIENCE);
    light.car_short_info = New<CarDataBestShortInfo>(car, CarDataExtensions::GetCog(car),
                                                     ConfigurationsExtensions::GetClassConfiguration(car)->id);
    return light;
}

List<Ptr<CarCardData>> CardsOf(const CarData& car) {
    return Where(Profile().CarUpgradeCards,
                 [&](auto& card) { return Extensions::Contains(car.UpgradeCards, card.Id); });
}

// As others see it: an entry with hundreds of vinyls would be too long for the backend.
Ptr<CarData> Shown(const Ptr<CarData>& car) {
    auto shown = New<CarData>(*car);
    if (auto own = UserProfileExtensions::GetCar(User(), car->Model)) {  // a copy has neither
        shown->Experience = own->Experience;
        shown->SlotLevels = own->SlotLevels;
    }
    if (shown->Vinyls.Count() > MostForeignVinyls) shown->Vinyls.resize(MostForeignVinyls);
    return shown;
}

Ptr<Request> MakeEntry(const std::string& board, int value, const std::string& light, const std::string& heavy) {
    auto request = New<RequestTopPlayersUpdate>(board, 0, light, heavy);
    request->value = value;
    return request;
}

// Nobody waits for it. What doesn't arrive goes with the next changes.
Task<> Upload(Ptr<Request> entry, std::function<void(bool isStored)> answered) {
    Ptr<RequestHandler> handler = NetworkManager::Instance()->Queue(entry);
    co_await handler->WaitInCoroutine();
    auto reply = handler->GetResult<Response>();
    answered(reply && reply->status == 0 && NetworkManager::Instance()->KeepsBoards());
}

}  // namespace

bool HasBoards() {
    return NetworkManager::IsInstantiated() &&
           (NetworkManager::Instance()->IsLocal() || NetworkManager::Instance()->isOnline);
}

Task<Ptr<ResponseTopPlayers>> GetTopPlayers(std::string board, int count, bool ascending) {
    if (!HasBoards()) {
        TellOfBoards("You r trying to get top 100 OFFLINE ");
        co_return New<ResponseTopPlayers>();
    }
    Ptr<Request> request = New<RequestTopPlayers>(board, 0, ascending, count);
    co_return co_await AskOrLeave<ResponseTopPlayers>(request, "Request top 100 time ");
}

template <class T>
Task<Ptr<T>> GetTopPlayerHeavyData(std::string board, std::string playerId) {
    if (!HasBoards()) co_return nullptr;
    Ptr<Request> request = New<RequestTopPlayersHeavyData>(board, playerId, TopPlayersPlatformFilter);
    auto reply = co_await AskOrLeave<ResponseTopPlayersHeavyData>(request, "Get player info time ");
    if (!reply || reply->heavy_data.empty()) co_return nullptr;
    auto details = New<T>();
    try {
        FromJson(reply->heavy_data, *details);
    } catch (const Engine::Error& error) {
        Console::Warning(std::string("[NetworkUtils] Details can't be read: ") + error.what(),
                         ConsoleChannelType::Network);
        co_return nullptr;
    }
    std::erase(details->ucards, nullptr);  // from outside
    co_return details;
}
template Task<Ptr<SeasonDefaultTopHeavyData>> GetTopPlayerHeavyData(std::string, std::string);
template Task<Ptr<ChampionshipDailyTopHeavyData>> GetTopPlayerHeavyData(std::string, std::string);

void UpdateTopPlayerChampTime(const std::string& championship, float seconds, const Ptr<CarData>& car) {
    if (!CanUpload()) return;
    ChampionshipDailyTopHeavyData heavy{Shown(car), CardsOf(*car)};
    // A run belongs to the day in which it began: that day's place is paid.
    auto entry = Profile().ChampionshipSave.find(championship);
    bool isKnown = entry != Profile().ChampionshipSave.end();
    DateTime start = isKnown ? entry->second.start : GameDateTime::UtcNow();
    NetworkManager::Instance()->StartTask(
        Send(MakeEntry(Championships::BoardOf(championship, start), Championships::BoardValue(seconds),
                       ToJson(LightData(*car)), ToJson(heavy))));
    TellOfBoards("Syncronize player top value", ConsoleChannelType::Default);
}

bool IsChampTimeLost(const Ptr<ResponseTopPlayers>& board, float best) {
    if (best <= 0 || !board || !board->player) return false;
    return board->player->place == 0 || board->player->value > Championships::BoardValue(best);
}

void UpdateTopPlayerSeasonRanks() {
    Ptr<UserData> user = GlobalData::UserProfile;
    Ptr<CarData> best = SeasonBoards::BestCar(*user);
    if (!best || !CanUpload()) return;
    List<SeasonAccounts::Entry> entries = SeasonAccounts::TakeEntries(*user, !NetworkManager::Instance()->IsLocal());
    if (entries.empty()) return;

    SeasonDefaultTopHeavyData heavy{Shown(best), user->UserProfileData->Created, CardsOf(*best)};
    std::string light = ToJson(LightData(*best)), details = ToJson(heavy);
    for (const SeasonAccounts::Entry& entry : entries) {
        const SeasonBoard& board = *entry.board;
        Ptr<Request> request = MakeEntry(board.id(entry.season), entry.value, light, board.hasDetails ? details : "");
        NetworkManager::Instance()->StartTask(
            Upload(request, [user, entry](bool isStored) { SeasonAccounts::Answered(*user, entry, isStored); }));
    }
    TellOfBoards("Syncronize player top value", ConsoleChannelType::Default);
}

}  // namespace Game::NetworkUtils
