#include "tests/random/ComeBack.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/core/Json.h"
#include "engine/files/SafeFile.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Seasons.h"
#include "game/rules/UserProfileExtensions.h"

using namespace Engine;
using namespace Game;
using namespace ResourceIdConstants;

ComeBack::ComeBack(const std::string& path, Ptr<UserData> found, std::mt19937& random)
    : file(path), saved(std::move(found)), latest(DateTime::UtcNow()) {
    constexpr int Days[] = {1, 20, 30, 60, 200, 4000}, Starts = 2;
    std::istringstream in(ReadWhole(file).value_or(""));
    std::string time, then;
    if (in >> time >> daysBehind >> behindStarts >> points >> then >> owner)
        latest = DateTimeFromText(time), lastRight = DateTimeFromText(then);
    if (saved) latest = std::max(latest, saved->UserProfileData->Updated);
    bool wasBehind = behindStarts > 0;
    if (wasBehind) behindStarts = (behindStarts + 1) % (Starts + 1);
    isRightAgain = wasBehind && behindStarts == 0;
    if (saved && behindStarts == Starts && points != Unknown) {
        points = saved->UserProfileData->GetResource(LEAGUE_RATING_POINTS);
        owner = ToText(saved->UserProfileData->Created);
    }
    if (!wasBehind && saved && random() % 3 == 0) {
        behindStarts = 1, daysBehind = Days[random() % std::size(Days)];
        lastRight = saved->UserProfileData->Updated;
        points = 0;
    }
    isLater = saved && random() % 3 == 0;
}

void ComeBack::Leave() {
    saved = New<UserData>();
    saved->UserProfileData = New<ProfileData>(Profile());
    saved->Cars = User().Cars;
}

void ComeBack::SetClock() const {
    GameDateTime::Initialize(behindStarts ? latest - TimeSpan::FromDays(daysBehind)
                                          : latest + TimeSpan::FromMinutes(1));
}

void ComeBack::SetVersion() const {
    constexpr int First = 10000;  // that players have on their devices
    int& version = GlobalData::ClientVersion;
    int last = saved ? saved->UserProfileData->LastGameClientVersion : First;
    version = isLater ? std::max(version, last + 1) : last;
}

std::string ComeBack::Told() const {
    std::string text = behindStarts ? " with a clock " + std::to_string(daysBehind) + " days behind, start " +
                                          std::to_string(behindStarts)
                                    : "";
    return text + (isLater ? " with a later version" : "");
}

void ComeBack::Pass(TimeSpan time) {
    latest = latest + time;
    KeepClock();
}

void ComeBack::GivePoints() const {
    constexpr int Many = 3000;  // a new season cuts them
    int missing = Many - UserProfileExtensions::GetResource(User(), LEAGUE_RATING_POINTS);
    if (behindStarts != 1 || missing <= 0) return;
    UserProfileExtensions::AddResource(User(), LEAGUE_RATING_POINTS, missing);
    UserProfileExtensions::AddResource(User(), CHAMPIONSHIP_POINTS, 50);
    SaveGame();
}

std::vector<std::string> ComeBack::Taken() {
    std::vector<std::string> taken;
    if (!saved) {  // his profile is made in the first frame
        Profile().LastGameClientVersion = GlobalData::ClientVersion;
        SaveGame();
        return taken;
    }
    const ProfileData &before = *saved->UserProfileData, &now = Profile();
    auto look = [&](const std::string& what, int had, int has) {
        if (has < had)
            taken.push_back("coming back" + Told() + " has taken " + what + ": " + std::to_string(had) + ", now " +
                            std::to_string(has));
    };
    // What a lost race takes waits in the hub, and may be gone by now.
    auto amount = [](const ProfileData& profile, const std::string& id) {
        return Extensions::Find(profile.Resources, id) + std::min(Extensions::Find(profile.ReservedPrizes, id), 0);
    };
    bool isNewSeason = now.SeasonRecords.LastSeasonUpdated != before.SeasonRecords.LastSeasonUpdated;
    for (auto& [id, had] : before.Resources) {
        bool endsWithSeason = id == LEAGUE_RATING_POINTS || id == CHAMPIONSHIP_POINTS;
        if (!isNewSeason || !endsWithSeason) look(id, amount(before, id), amount(now, id));
    }
    // A clock that is behind may end seasons, but only for as long as it is. Some races were lost meanwhile.
    constexpr int Lost = 500;
    bool isOwner = owner == ToText(now.Created);  // he may have begun anew
    bool isSameSeason = Seasons::GetSeasonNumber(GameDateTime::UtcNow()) == Seasons::GetSeasonNumber(lastRight);
    if (std::exchange(isRightAgain, false) && isOwner && isSameSeason)
        look("league points for good", points - Lost, amount(now, LEAGUE_RATING_POINTS));
    look("claims of the path to glory", before.PathToGloryClaimed.Count(), now.PathToGloryClaimed.Count());
    look("cards", before.CarUpgradeCards.Count(), now.CarUpgradeCards.Count());
    look("crates", before.CrateSlots.Count(), now.CrateSlots.Count());
    look("cars", saved->Cars.Count(), User().Cars.Count());
    look("times of championships", static_cast<int>(before.ChampionshipSave.size()),
         static_cast<int>(now.ChampionshipSave.size()));
    return taken;
}

void ComeBack::KeepClock() {
    // A game that loads anew takes the device's real clock: one more that is wrong, and nobody knows what it ends.
    double days = (latest - GameDateTime::UtcNow()).TotalDays() - (behindStarts == 2 ? daysBehind : 0);
    if (std::abs(days) > 2) points = Unknown;
    latest = std::max(latest, GameDateTime::UtcNow().WholeSeconds());
    std::ostringstream out;
    out << ToText(latest) << " " << daysBehind << " " << behindStarts << " " << points << " " << ToText(lastRight)
        << " " << owner;
    WriteSafely(file, out.str());
}
