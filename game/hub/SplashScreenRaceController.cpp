#include "game/hub/SplashScreenRaceController.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/AudioController.h"
#include "game/race/PrerenderRaceCarPlaceController.h"
#include "game/race/RaceTexts.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(SplashScreenRaceItemContext, LeagueRatingInt, IsShowCups)
FIELDS(SplashScreenRaceContext, Section, Title, Goal, Description, Tip, Background, Picture, Items)
FIELDS(SplashScreenRaceController, title, description)

namespace {

std::string Text(const std::string& key) { return LocalizationManager::Get(key); }

int RatingOf(const RaceMember& member, const RaceData& race) {
    if (member.MemberType == RaceMemberType::Player)
        return race.Origin == RaceOrigin::PVP
                   ? UserProfileExtensions::GetResource(User(), ResourceIdConstants::PVP_POINTS)
                   : LeagueUtils::Rating();
    if (member.Info->Rating > 0) return member.Info->Rating;
    float near = static_cast<float>(LeagueUtils::Rating() > 0 ? LeagueUtils::Rating() : Random::Aside(5, 15));
    return static_cast<int>(Random::Aside(0.95f * near, 1.05f * near));
}

}  // namespace

void SplashScreenRaceController::Initialize(const ScreenData& data) {
    context = ContextOf<SplashScreenRaceContext>(Object());
    auto race = ScreenDataAs<Ptr<RaceData>>(data);
    context->Background = CacheManager::GetObject<Texture>(PrerenderRaceCarPlaceController::ScreenshotKey);
    context->Tip = RaceTexts::GetRaceTip();
    ShowTexts(*race);
    ShowMembers(*race);
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
}

void SplashScreenRaceController::ShowTexts(const RaceData& race) {
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    context->Section = league ? Text(league->name) : "";
    context->Title = Text(title.empty() ? race.TitleKey : title);
    context->Goal = RaceTexts::ToLocalizationGoal(race);
    context->Description =
        description.empty() ? RaceTexts::ToLocalizationDescription(race.Goal.Type) : Text(description);
    if (race.Origin == RaceOrigin::Championship) {
        context->Title = race.TitleKey;  // a text already
        context->Goal = Text("championship_open");
        context->Description = Text(race.DescriptionKey);
    } else if (race.Origin == RaceOrigin::Career && title.empty()) {
        int number = std::get<Ptr<CareerConfig>>(race.MetaData)->number;
        context->Section = Text("career_mission") + " " + std::to_string(number);
        context->Description = Text(race.DescriptionKey);
    } else if (race.Origin == RaceOrigin::TestDrive) {
        context->Section = Text("testdrive");
        context->Title = Text("testdrive_goal");
        context->Description = Text("testdrive_desc");
        context->Picture = ResourcesManager::Load<Sprite>("Sprites/MapRaceBG/testdrive");
    }
}

// In a series the highest in the league comes first, else the best car.
void SplashScreenRaceController::ShowMembers(const RaceData& race) {
    List<Ptr<SplashScreenRaceItemContext>> rows;
    for (auto& member : race.Members) {
        auto row = New<SplashScreenRaceItemContext>();
        row->Show(*member, race);
        row->cog = member->GetCog();
        row->LeagueRatingInt = RatingOf(*member, race);
        row->IsShowCups = race.Origin != RaceOrigin::PVP;
        row->IsShowCOG = GlobalData::IsDebug || title.empty();
        rows.push_back(row);
    }
    bool isSeries = !title.empty();
    // Equals keep their order, which begins with the player. On a single race's card rivals of his rating come first.
    if (!isSeries) std::ranges::stable_partition(rows, [](auto& row) { return !row->IsPlayer; });
    std::ranges::stable_sort(rows, std::greater(),
                             [&](auto& row) { return isSeries ? row->LeagueRatingInt.Get() : row->cog; });
    for (auto& row : rows) context->Items.Add(row);
}

}  // namespace Game
