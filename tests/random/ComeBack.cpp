#include "tests/random/ComeBack.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/core/Json.h"
#include "engine/core/Time.h"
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
    : file(path), saved(std::move(found)), right(DateTime::UtcNow()) {
    constexpr int Days[] = {1, 20, 30, 60, 200, 4000};
    std::istringstream in(ReadWhole(file).value_or(""));
    std::string time, then;
    if (in >> time >> start >> daysAhead >> points >> then >> owner)
        right = std::max(right, DateTimeFromText(time)), lastRight = DateTimeFromText(then);
    else if (saved)
        right = std::max(right, saved->UserProfileData->Updated);
    right = right + TimeSpan::FromMinutes(1);
    if (start > 0 && ++start == FirstWrong && saved) {
        points = saved->UserProfileData->GetResource(LEAGUE_RATING_POINTS);
        lastRight = saved->UserProfileData->Updated;
        owner = ToText(saved->UserProfileData->Created);
    } else if (start == 0 && saved && random() % 3 == 0) {
        start = 1;
        daysAhead = Days[random() % std::size(Days)] * (random() % 2 ? 1 : -1);
    }
    isLater = saved && random() % 3 == 0;
}

void ComeBack::Leave() {
    saved = New<UserData>();
    saved->UserProfileData = New<ProfileData>(Profile());
    saved->Cars = User().Cars;
}

DateTime ComeBack::Right() const { return right + TimeSpan::FromSeconds(Time::Real()); }

void ComeBack::SetClock() const { GameDateTime::Initialize(Right() + TimeSpan::FromDays(IsWrong() ? daysAhead : 0)); }

void ComeBack::SetVersion() const {
    constexpr int First = 10517;  // the first one whose points and claims stay
    int& version = GlobalData::ClientVersion;
    int last = saved ? saved->UserProfileData->LastGameClientVersion : First;
    version = isLater ? std::max(version, last + 1) : last;
}

std::string ComeBack::Told() const {
    std::string text = IsWrong() ? " with a clock " + std::to_string(daysAhead) + " days ahead" : "";
    return text + (isLater ? " with a later version" : "");
}

void ComeBack::Pass(TimeSpan time) {
    right = right + time;
    KeepClock();
}

void ComeBack::GivePoints() const {
    constexpr int Many = 3000;  // a new season cuts them
    int missing = Many - UserProfileExtensions::GetResource(User(), LEAGUE_RATING_POINTS);
    if (start != 1 || missing <= 0) return;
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
    // A wrong clock may end seasons, but only for as long as the game believes it. Some races were lost meanwhile.
    constexpr int Lost = 1000;
    bool isRight = std::abs((GameDateTime::UtcNow() - Right()).TotalHours()) < 1;
    if (start > LastWrong && isRight) {
        start = 0;
        bool isOwner = owner == ToText(now.Created);  // he may have begun anew
        if (isOwner && Seasons::GetSeasonNumber(Right()) == Seasons::GetSeasonNumber(lastRight))
            look("league points for good", points - Lost, amount(now, LEAGUE_RATING_POINTS));
    }
    look("claims of the path to glory", before.PathToGloryClaimed.Count(), now.PathToGloryClaimed.Count());
    look("cards", before.CarUpgradeCards.Count(), now.CarUpgradeCards.Count());
    look("crates", before.CrateSlots.Count(), now.CrateSlots.Count());
    look("cars", saved->Cars.Count(), User().Cars.Count());
    look("times of championships", static_cast<int>(before.ChampionshipSave.size()),
         static_cast<int>(now.ChampionshipSave.size()));
    return taken;
}

void ComeBack::KeepClock() const {
    std::ostringstream out;
    out << ToText(Right().WholeSeconds()) << " " << start << " " << daysAhead << " " << points << " "
        << ToText(lastRight) << " " << owner;
    WriteSafely(file, out.str());
}
