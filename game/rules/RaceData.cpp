#include "game/rules/RaceData.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/NicknameGenerator.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(RaceMemberInfo, sn_accounts, Flag, Nickname, Experience, Rating, UpgradeCards)

std::string TrackData::SceneName() const { return Scene + "_" + ToLower(ConvertUtils::ConvertToString(TimesOfDay)); }

// ------------------------------------------------------------------------------------------------------------- goal

void RaceGoal::AddParameter(int index, Parameter value) {
    if (!Parameters.emplace(index, std::move(value)).second)
        throw RangeError("the race's goal has a parameter " + std::to_string(index) + " already");
}
void RaceGoal::SetParameter(int index, Parameter value) { Parameters[index] = std::move(value); }

RaceGoal::Parameter RaceGoal::GetParameter(int index) const {
    auto found = Parameters.find(index);
    if (found != Parameters.end()) return found->second;
    Console::Error("RaceGoal.GetParameter with index [" + std::to_string(index) + "] is not present. Type " +
                   ConvertUtils::ConvertToString(Type));
    return -1;
}
int RaceGoal::GetParameterAsInt(int index) const {
    Parameter value = GetParameter(index);
    if (const int* number = std::get_if<int>(&value)) return *number;
    throw FormatError("parameter " + std::to_string(index) + " of the race's goal is no whole number");
}
float RaceGoal::GetParameterAsFloat(int index) const {
    Parameter value = GetParameter(index);
    if (const int* number = std::get_if<int>(&value)) return static_cast<float>(*number);
    if (const float* number = std::get_if<float>(&value)) return *number;
    float number = 0;
    FromText(*TypePointer<float>, &number, std::get<std::string>(value));
    return number;
}

// ---------------------------------------------------------------------------------------------------------- members

namespace {

// Viewed as what others see of the player's cards.
List<Ptr<CarCardDataBase>> PlayersCards() {
    auto& cards = Profile().CarUpgradeCards;
    return List<Ptr<CarCardDataBase>>(cards.begin(), cards.end());
}

int Resource(const char* id) { return UserProfileExtensions::GetResource(User(), id); }

// Every rival gets another picture, until all were given.
std::string NextRivalAvatar() {
    List<std::string>& given = User().rivalAvatars;
    const List<std::string> all = ConfigurationsExtensions::GetDriverAvatars();
    List<std::string> free = Extensions::Without(all, given);
    if (free.empty()) {
        given.clear();
        free = all;
    }
    std::string avatar = Extensions::GetRandom(free);
    if (!avatar.empty()) given.push_back(avatar);
    return avatar;
}

std::string AvatarOf(RaceMemberType type) { return type == RaceMemberType::Bot ? NextRivalAvatar() : "avatar_default"; }

}  // namespace

Ptr<RaceMemberInfo> RaceMemberInfo::GenerateBot() {
    auto info = New<RaceMemberInfo>();
    float rating = static_cast<float>(Resource("league_rating_points"));
    info->Rating = RoundToInt(Random::Range(0.8f * rating, 1.2f * rating));
    info->Nickname = NicknameGenerator::GenerateNickname();
    info->Flag = NicknameGenerator::GenerateFlag();
    info->UpgradeCards = PlayersCards();

    int own = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    int level = std::max(1, Random::Range(own - 1, own + 2));
    auto& levels = GlobalData::Configurations->Levels;
    auto config = First(levels, [&](auto& entry) { return entry.index == level; });
    info->Experience = (config ? config : levels.back())->minExp;  // there is none above the highest
    return info;
}

Ptr<RaceMemberInfo> RaceMemberInfo::GeneratePlayer() {
    const ProfileData& profile = Profile();
    auto info = New<RaceMemberInfo>();
    info->Rating = Resource("league_rating_points");
    info->Nickname = profile.Nickname;
    info->Experience = Resource("xp");
    info->UpgradeCards = PlayersCards();
    info->Flag = profile.Flag;
    info->sn_accounts = New<SocialAccountsData>(profile.SocialAccounts);
    return info;
}

int RaceMember::GetCog() const {
    if (!Parameters) throw Error("GET COG RACE MEMBER");
    if (MemberType == RaceMemberType::Player) return CarDataExtensions::GetCog(CarData);
    const RaceMemberParameters& p = *Parameters;
    float more = 1 + p.ClanCoeff, less = 1 - p.ClanCoeff;
    float power = p.PowerCoeff * p.Power * more;
    float nitro = p.NitroCoeff * p.Nitro * more;
    float grip = p.Grip * p.GripCoeff * more;
    float gearbox = less * (p.Gearbox * p.GearboxCoeff);
    float weight = p.Weight * p.WeightCoeff * less;
    return CarDataExtensions::CalculateCog(power, gearbox, grip, weight, nitro);
}

Ptr<RaceMember> RaceMember::Make(Ptr<Game::CarData> car, RaceMemberType type) {
    auto member = New<RaceMember>();
    member->Parameters = New<RaceMemberParameters>(*car);
    member->CarData = std::move(car);
    member->MemberType = type;
    member->Info = type == RaceMemberType::Bot ? RaceMemberInfo::GenerateBot() : RaceMemberInfo::GeneratePlayer();
    member->AvatarName = AvatarOf(type);
    return member;
}

Ptr<RaceMember> RaceMember::Make(Ptr<Game::CarData> car, RaceMemberType type, Ptr<RaceMemberInfo> info) {
    List<Ptr<CarCardData>> cards;
    for (auto& card : info->UpgradeCards) cards.push_back(New<CarCardData>(*card));
    auto member = New<RaceMember>();
    member->Parameters = New<RaceMemberParameters>(cards, *car);
    member->CarData = std::move(car);
    member->MemberType = type;
    member->Info = std::move(info);
    member->AvatarName = AvatarOf(type);
    return member;
}

// ------------------------------------------------------------------------------------------------------------- race

Ptr<RaceMember> RaceData::PlayerMember() const {
    return First(Members, [](auto& member) { return member.MemberType == RaceMemberType::Player; });
}
List<Ptr<RaceMember>> RaceData::BotMembers() const {
    return Where(Members, [](auto& member) { return member.MemberType == RaceMemberType::Bot; });
}

}  // namespace Game
