#include "game/race/RaceMemberContext.h"

#include "game/data/GlobalData.h"
#include "game/frame/ResourcesManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/rules/CarBadge.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(RaceMemberContext, Name, Flag, IsShowFlag, Level, Cog, CogProgress, CogColorImage, CarClass, CogIcon,
       StageColor1, StageColor2, IsPlayer, TextColor, IsShowCOG, Avatar)

namespace {

void ShowRating(RaceMemberContext& row, const CarBadge& badge) {
    row.Cog = std::to_string(badge.cog);
    row.CogProgress = badge.levelProgress;
    row.CogColorImage = LoadPicture(badge.rarityBackground);
    row.StageColor1 = badge.levelColor1;
    row.CarClass = LoadPicture(badge.classIcon);
    row.CogIcon = LoadPicture(badge.levelIcon);
    row.StageColor2 = badge.levelColor2;
}

// The game's own pictures are there at once, that of an account arrives later, and a rival's name with it.
Ptr<Texture2DSourceAwaitable> LoadAvatar(const RaceMember& member) {
    auto avatar = New<Texture2DSourceAwaitable>();
    auto load = [name = member.AvatarName] { return ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", name); };
    if (!member.Info->sn_accounts) {
        avatar->Source = load();
        return avatar;
    }
    Weak<Texture2DSourceAwaitable> later = avatar;
    Weak<RaceMemberInfo> info = member.Info;
    auto setPicture = [later, load](const Ptr<Texture>& picture) {
        if (later) later->Source = picture ? picture : load();
    };
    auto setName = [info](const std::string& name) {
        if (info) info->Nickname = name;
    };
    if (member.MemberType == RaceMemberType::Player)
        GameSocialAccountUtils::RequestPublicUserPicture(setPicture);
    else
        GameSocialAccountUtils::RequestPublicUserDetails(*member.Info->sn_accounts, setName, setPicture);
    return avatar;
}

void ShowDriver(RaceMemberContext& row, const RaceMember& member) {
    const ProfileData& profile = Profile();
    bool isPlayer = member.MemberType == RaceMemberType::Player;
    const std::string& flag = isPlayer ? profile.Flag : member.Info->Flag;
    row.IsShowFlag = !flag.empty();
    if (!flag.empty()) row.Flag = ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", flag);
    auto level = isPlayer ? ConfigurationsExtensions::GetLevelCurrent(User())
                          : ConfigurationsExtensions::GetConfiguration(GlobalData::Configurations->Levels,
                                                                       member.Info->Experience);
    row.Level = level ? level->index : 1;
    row.Name = isPlayer ? profile.Nickname : member.Info->Nickname;
    row.IsPlayer = isPlayer;
    row.TextColor = isPlayer ? RaceMemberContext::colorPlayer : RaceMemberContext::colorRival;
    row.Avatar = LoadAvatar(member);
}

}  // namespace

int RaceMemberContext::RatingOf(const RaceMember& member, const RaceData& race) {
    if (member.MemberType != RaceMemberType::Player || race.Origin != RaceOrigin::Tournament) return member.GetCog();
    const CarData& car = *member.CarData;
    auto run = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    return CarDataExtensions::CalculateCogPlayer(*ConfigurationsExtensions::GetStockConfiguration(car), car.Stars,
                                                 run->UsedUCards[car.Model]);
}

void RaceMemberContext::Show(const RaceMember& member, const RaceData& race) {
    ShowDriver(*this, member);
    ShowRating(*this, CarBadge(*member.CarData, RatingOf(member, race)));
}

}  // namespace Game
