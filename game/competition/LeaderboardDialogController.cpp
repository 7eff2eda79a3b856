#include "game/competition/LeaderboardDialogController.h"

#include <functional>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "game/competition/ShowcaseLeaderboardController.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/SeasonBoards.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(LeaderboardContext, IsPreloader, IsMissing, HasOwnRow)
FIELDS(LeaderboardDialogController, infiniteScroller, ownRow)
HANDLERS(LeaderboardDialogController, OnClickPlayer)

void LeaderboardDialogController::OnDestroyed() { requestSocial.Stop(); }

// ----------------------------------------------------------------------------------------------------------- entries

int LeaderboardDialogController::GetDBTop100Count() const { return data ? data->top.Count() : 0; }
int LeaderboardDialogController::GetPlayerNumber() const { return data && data->player ? data->player->place : 0; }

std::string LeaderboardDialogController::GetDBUID(int entry) const {
    if (entry >= 0 && entry < GetDBTop100Count()) return data->top[entry].uid;
    return data && data->player ? data->player->uid : "";
}

Ptr<SeasonDefaultTopLightData> LeaderboardDialogController::LightOf(int entry) const {
    if (auto known = lights.find(entry); known != lights.end()) return known->second;
    std::string text;
    if (entry >= 0 && entry < GetDBTop100Count())
        text = data->top[entry].light_data;
    else if (entry == Own && data && data->player)
        text = data->player->light_data;
    Ptr<SeasonDefaultTopLightData> light;
    try {
        if (!text.empty()) FromJson(text, *(light = New<SeasonDefaultTopLightData>()));
    } catch (const Error&) {
        light = nullptr;  // written by a game that this one doesn't understand
    }
    return lights[entry] = light;
}

bool LeaderboardDialogController::IsLive(int entry) const { return entry == Own && (board.isOwnLive || !LightOf(Own)); }

std::string LeaderboardDialogController::GetDBLevel(int entry) const {
    const UserData& user = User();
    if (IsLive(entry)) return std::to_string(ConfigurationsExtensions::GetLevelCurrent(user)->index);
    auto light = LightOf(entry);
    auto level = light ? ConfigurationsExtensions::GetLevelCurrent(user, light->experience) : nullptr;
    return level ? std::to_string(level->index) : "1";
}

std::string LeaderboardDialogController::GetDBUserName(int entry) const {
    if (IsLive(entry)) return Profile().Nickname;
    if (entry >= 0 && entry < users.Count() && !users[entry]->userName.empty()) return users[entry]->userName;
    auto light = LightOf(entry);
    return light ? light->nickname : "UserName";
}

std::string LeaderboardDialogController::GetDBUserFlag(int entry) const {
    if (IsLive(entry)) return Profile().Flag;
    auto light = LightOf(entry);
    std::string flag = light ? light->flag : "";
    bool isKnown =
        First(GlobalData::Configurations->Avatars, [&](auto& avatar) { return avatar.name == flag; }) != nullptr;
    return isKnown ? flag : "";
}

CarDataBestShortInfo LeaderboardDialogController::OwnCar() const {
    Ptr<CarData> best = SeasonBoards::BestCar(User());
    if (!best) return {};
    return {*best, CarDataExtensions::GetCog(best), ConfigurationsExtensions::GetClassConfiguration(*best)->id};
}

CarDataBestShortInfo LeaderboardDialogController::GetDBCarDataInfo(int entry) const {
    if (IsLive(entry)) return OwnCar();
    auto light = LightOf(entry);
    return light && light->car_short_info ? *light->car_short_info : CarDataBestShortInfo();
}

int LeaderboardDialogController::GetDBValue(int entry) const {
    if (entry >= 0 && entry < GetDBTop100Count()) return data->top[entry].value;
    return data && data->player ? data->player->value : 0;
}

Ptr<Texture> LeaderboardDialogController::AvatarOf(int entry) const {
    if (entry >= 0 && entry < users.Count() && users[entry]->image) return users[entry]->image;
    const bool isOwn = PlaceOf(entry) == GetPlayerNumber();
    if (isOwn && ownPicture) return ownPicture;
    return ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", isOwn ? "avatar_default" : faces[entry]);
}

// ----------------------------------------------------------------------------------------------------------- the list

void LeaderboardDialogController::Clear() {
    data = nullptr;
    lights.clear();
    users.clear();
    requestSocial.Stop();
    showing.Stop();
    infiniteScroller->ClearItems();
    Shown()->HasOwnRow = Shown()->IsMissing = false;
}

// For whom the platform has no picture. He keeps his while the board lasts, and those around him have others.
void LeaderboardDialogController::GiveFaces() {
    constexpr int Around = 6;
    const List<std::string> all = ConfigurationsExtensions::GetDriverAvatars();
    List<std::string> given;
    faces.clear();
    for (int i = 0; i < GetDBTop100Count(); ++i) {
        faces.push_back("avatar_default");
        const List<std::string> free = Extensions::Without(all, given);
        if (PlaceOf(i) == GetPlayerNumber() || free.empty()) continue;
        faces.back() = free[std::hash<std::string>()(GetDBUID(i)) % free.size()];
        given.push_back(faces.back());
        if (given.Count() > Around) given.erase(given.begin());
    }
}

Task<> LeaderboardDialogController::Load(Board of) {
    board = of;
    Clear();
    Shown()->IsPreloader = true;
    Ptr<ResponseTopPlayers> reply = co_await NetworkUtils::GetTopPlayers(board.id, 100, board.isAscending);
    Shown()->IsPreloader = false;
    Shown()->IsMissing = !reply;
    if (!reply) co_return;
    data = reply;
    layout = BoardLayout(board.ranges, GetDBTop100Count(), GetPlayerNumber());
    GiveFaces();
    users.clear();
    for (int i = 0; i < GetDBTop100Count(); ++i) {
        auto user = New<UserProfileLight>();
        auto light = LightOf(i);
        if (light && light->sn_account) user->SocialProfile = *light->sn_account;
        users.push_back(user);
    }
    infiniteScroller->countVirtualItems = layout.rows.Count();
    infiniteScroller->Initialize(0);
    Shown()->HasOwnRow = true;
    FillEntry(*ContextOf<LeaderboardRowContext>(*ownRow), Own);
    GameSocialAccountUtils::RequestPublicUserPicture([self = Ref(this)](const Ptr<Texture>& picture) {
        if (!self) return;
        self->ownPicture = picture;
        self->ShowAgain();
    });
    requestSocial = CoroutineUtils::Start(RequestSocialProfiles());  // goes on while a car is looked at
}

void LeaderboardDialogController::ShowAgain() {
    if (!data) return;
    if (infiniteScroller->IsInit()) infiniteScroller->UpdateAllItemsPosition();
    FillEntry(*ContextOf<LeaderboardRowContext>(*ownRow), Own);
    Arrived(*this);
}

void LeaderboardDialogController::FillRow(LeaderboardRowContext& row, int item) const {
    if (item < 0 || item >= layout.rows.Count()) return;
    const BoardRow& what = layout.rows[item];
    row.IsTitle = what.kind == BoardRow::Kind::Title;
    if (!row.IsTitle) return FillEntry(row, what.kind == BoardRow::Kind::Own ? Own : what.number);
    row.IsOwn = false;
    row.Title =
        Format("{0} {1} {2}:", LocalizationManager::Get("top"), what.number, LocalizationManager::Get("prizes"));
    row.Prizes.Clear();
    for (auto& prize : ConfigurationsUtils::ParseResources(PrizesFor(what.number)))
        row.Prizes.Add(New<ResourceContext>(prize));
}

void LeaderboardDialogController::FillEntry(LeaderboardRowContext& row, int entry) const {
    int place = PlaceOf(entry);
    row.IsOwn = entry == Own || place == GetPlayerNumber();
    row.ShowPlace(place);
    row.Level = GetDBLevel(entry);
    row.Name = GetDBUserName(entry);
    row.DebugUid = GlobalData::IsDebug ? GetDBUID(entry) : "";
    row.Avatar = AvatarOf(entry);
    std::string flag = GetDBUserFlag(entry);
    row.HasFlag = !flag.empty();
    if (row.HasFlag) row.Flag = ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", flag);
    Value shown = board.showsValue ? ValueText(GetDBValue(entry)) : Value();
    row.Value = shown.text;
    row.ValueIcon = shown.icon;
    row.HasCar = false;
    // A championship's are those of the runs; his best one may not even be allowed there.
    if (board.hasCars && (place > 0 || board.isOwnLive)) row.ShowCar(GetDBCarDataInfo(entry));
    row.HasRank = board.hasRanks;
    row.CanLook = board.hasDetails && place > 0;  // who has no entry shows no car
}

void LeaderboardDialogController::OnClickPlayer() {
    int row = layout.RowOf(GetPlayerNumber());
    if (row >= 0) infiniteScroller->ScrollToElement(std::max(0, row - 2), layout.rows.Count());
}

// Five at a time. One that never answers holds its place for a few seconds only.
Task<> LeaderboardDialogController::RequestSocialProfiles() {
    constexpr int Most = 5;
    constexpr double Patience = 5;
    struct Asked {
        bool isOver = false;
        double since = Time::Real();
    };
    List<Ptr<Asked>> inFlight;
    Console::Log(Format("SOCIAL: users count: {0}", users.Count()));
    auto hasRoom = [&] {
        std::erase_if(inFlight, [&](auto& one) { return one->isOver || Time::Real() - one->since > Patience; });
        return inFlight.Count() < Most;
    };
    for (int i = 0; i < users.Count(); ++i) {
        Ptr<UserProfileLight> user = users[i];
        if (GameSocialAccountUtils::GetSecondarySocialId(user->SocialProfile).empty()) continue;
        Console::Log(Format("[LeaderBoard] Requesting user with ID {0} with index {1}",
                            GameSocialAccountUtils::GetSecondarySocialId(user->SocialProfile), i));
        auto asked = New<Asked>();
        inFlight.push_back(asked);
        RequestSocialProfile(user, [asked] { asked->isOver = true; });
        co_await Until(hasRoom);
    }
    Console::Log("[LeaderBoard] All user profile requets finished");
}

void LeaderboardDialogController::RequestSocialProfile(const Ptr<UserProfileLight>& user, std::function<void()> done) {
    auto show = [self = Ref(this)] {
        if (self) self->ShowAgain();
    };
    auto name = [user, show](const std::string& text) {
        user->userName = text;
        show();
    };
    auto picture = [user, done = std::move(done), show](const Ptr<Texture>& image) {
        user->image = image;
        done();
        show();
    };
    GameSocialAccountUtils::RequestPublicUserDetails(user->SocialProfile, name, picture);
}

// ------------------------------------------------------------------------------------------------------ another's car

void LeaderboardDialogController::OnClickRow(int item) {
    if (!data || !board.hasDetails || !showing.Done()) return;
    int entry = Own;
    if (item >= 0 && item < layout.rows.Count()) {
        const BoardRow& row = layout.rows[item];
        if (row.kind == BoardRow::Kind::Title) return;
        if (row.kind == BoardRow::Kind::Entry) entry = row.number;
    }
    showing = StartTask(ShowCase(entry));
}

Task<> LeaderboardDialogController::ShowCase(int entry) {
    Shown()->IsPreloader = true;
    auto show = New<ShowcaseLeaderboardData>();
    show->dialog = this;
    show->board = board.id;
    show->curIndex = entry;
    show->showsCards = board.showsCards || GlobalData::IsDebug;
    show->isTime = board.isAscending;
    Console::Log("[LeaderBoardItem] Start request GetPlayerBestCar");  // whose, is nobody else's business
    show->visualInfo =
        co_await NetworkUtils::GetTopPlayerHeavyData<SeasonDefaultTopHeavyData>(board.id, GetDBUID(entry));
    Console::Log("[LeaderBoardItem] Complete request GetPlayerBestCar");
    Shown()->IsPreloader = false;
    if (entry == Own && board.isOwnLive && show->visualInfo) show->visualInfo->car_data = SeasonBoards::BestCar(User());
    if (!show->visualInfo || !show->visualInfo->car_data || !ForeignCar(*show->visualInfo->car_data)) co_return;
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::ShowcaseLeaderboard, show);
}

}  // namespace Game
