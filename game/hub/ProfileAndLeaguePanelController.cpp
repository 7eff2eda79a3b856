#include "game/hub/ProfileAndLeaguePanelController.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/hub/LeaguesInfoDialogController.h"
#include "game/hub/UserProfileController.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/PathToGlory.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ProfileAndLeaguePanelContext, PlayerName, PlayerAvatar, PlayerFlag, PlayerExp, PlayerLevel, PlayerLevelProgress,
       CurrentLeagueRatingPoints, CanClaimPrizeForPathToGlory, PathToGloryPrizes, NextGloryPrize, HasGloryPrize,
       GloryProgress, LeagueIndex, LeagueTitle, NextLeagueRatingPoints, CurrentProgress, Rating)
FIELDS(ProfileAndLeaguePanelController, usingOnResourcesUpdated, animationTime)
HANDLERS(ProfileAndLeaguePanelController, OnClickSettings, OnClickLeagueInfo)

void ProfileAndLeaguePanelController::OnCreated() { context = ContextOf<ProfileAndLeaguePanelContext>(Object()); }

void ProfileAndLeaguePanelController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, ProfileResourcesChangedEvent::ID, &ProfileAndLeaguePanelController::OnResourcesUpdated);
    Listen(bus, EventTypeConstants::AVATAR_CHANGED, &ProfileAndLeaguePanelController::UpdatePlayerAvatar);
    Listen(bus, EventTypeConstants::NICKNAME_CHANGED, &ProfileAndLeaguePanelController::UpdatePlayerName);
    Listen(bus, EventTypeConstants::LEAGUE_RATING_UPDATED, &ProfileAndLeaguePanelController::OnRatingUpdated);
    Listen(bus, EventTypeConstants::PLAYER_EXP_UPDATED, &ProfileAndLeaguePanelController::OnExpUpdated);
    Listen(bus, EventTypeConstants::SOCIAL_ACCOUNT_CHANGED, &ProfileAndLeaguePanelController::OnAccountChanged);
    Listen(bus, EventTypeConstants::LOCALIZATION_CHANGED, &ProfileAndLeaguePanelController::UpdateLeagueProgress);
    UpdateContext(false);
}

void ProfileAndLeaguePanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (!usingOnResourcesUpdated) return;
    if (event.ResourceId == "xp") OnExpUpdated();
    if (event.ResourceId == "league_rating_points") OnRatingUpdated();
}

void ProfileAndLeaguePanelController::OnAccountChanged() {
    UpdatePlayerName();
    UpdatePlayerAvatar();
}

void ProfileAndLeaguePanelController::UpdateContext(bool withAni) {
    OnAccountChanged();
    UpdatePlayerLevel(withAni);
    UpdateLeagueRatingPoints(-1, withAni);
}

// --------------------------------------------------------------------------------------------------------- player

void ProfileAndLeaguePanelController::UpdatePlayerName() { context->PlayerName = Profile().Nickname; }

void ProfileAndLeaguePanelController::UpdatePlayerAvatar() {
    context->PlayerFlag = PanelFigures::Avatar();
    bool hasAccount = GameSocialAccountUtils::IsAuthenticated();
    if (!hasAccount || !*context->PlayerAvatar) UpdateAvatar(nullptr);
    if (!hasAccount) return;
    GameSocialAccountUtils::RequestPublicUserPicture(
        [panel = Ref<ProfileAndLeaguePanelController>(this)](const Ptr<Texture>& picture) {
            if (panel) panel->UpdateAvatar(picture);
        });
}

void ProfileAndLeaguePanelController::UpdateAvatar(const Ptr<Texture>& picture) {
    context->PlayerAvatar =
        picture ? picture : ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", "avatar_default");
}

void ProfileAndLeaguePanelController::UpdatePlayerLevel(bool withAni) {
    int experience = PanelFigures::Held("xp");
    if (withAni && experience == expGoal && !ExpAni.Done()) return;  // anew it would creep to its end
    ExpAni.Stop();
    expGoal = experience;
    if (!withAni) return ShowExperience(experience);
    ExpAni = PanelFigures::CountUp(*this, context->PlayerExp, experience, animationTime,
                                   [this](int value) { ShowExperience(value); });
}

void ProfileAndLeaguePanelController::ShowExperience(int experience) {
    auto level = PanelFigures::LevelAt(experience);
    context->PlayerExp = experience;
    context->PlayerLevel = level.index;
    context->PlayerLevelProgress = level.ProgressToNext();
}

// --------------------------------------------------------------------------------------------------------- league

void ProfileAndLeaguePanelController::UpdateLeagueRatingPoints(int rating, bool withAni) {
    int points = rating < 0 ? PanelFigures::Held("league_rating_points") : rating;
    if (withAni && points == ratingGoal && !RatingAni.Done()) return;
    RatingAni.Stop();
    ratingGoal = points;
    if (!withAni) return ShowRating(points);
    RatingAni = PanelFigures::CountUp(*this, context->CurrentLeagueRatingPoints, points, animationTime,
                                      [this](int value) { ShowRating(value); });
}

void ProfileAndLeaguePanelController::ShowRating(int points) {
    context->CurrentLeagueRatingPoints = points;
    UpdateLeagueProgress();
    ShowPathToGlory(points);
}

void ProfileAndLeaguePanelController::UpdateLeagueProgress() {
    int points = context->CurrentLeagueRatingPoints;
    config = LeagueUtils::GetLeague(points);
    nextConfig = LeagueUtils::GetNextLeague(points);
    context->LeagueIndex = config->index;
    context->LeagueTitle = LocalizationManager::Get(config->name);
    context->NextLeagueRatingPoints = nextConfig->ratingMin;
    context->CurrentProgress = LeagueUtils::GetProgress(points);
    bool isLast = points >= nextConfig->ratingMin;
    context->Rating = isLast ? std::to_string(points) : Format("{0}/{1}", points, nextConfig->ratingMin);
}

void ProfileAndLeaguePanelController::ShowPathToGlory(int points) {
    context->PathToGloryPrizes = PathToGlory::CountWaiting(points);
    context->CanClaimPrizeForPathToGlory = context->PathToGloryPrizes > 0;
    const auto& path = GlobalData::Configurations->PathToGlory;
    const int next = PathToGlory::NextPrize(points);
    const bool isLeft = next < path.Count();
    context->HasGloryPrize = isLeft;
    context->NextGloryPrize =
        isLeft ? *New<ResourceContext>(ConfigurationsUtils::ParseResource(path[next]->prize))->Icon : nullptr;
    context->GloryProgress = isLeft ? PathToGlory::GetPrizeProgress(points) : 0;
}

// --------------------------------------------------------------------------------------------------------- buttons

void ProfileAndLeaguePanelController::OnClickSettings(int) {
    UiController::Instance()->ShowDialog<UserProfileController>("UserProfile")->OnSettingsTabHandler();
}

void ProfileAndLeaguePanelController::OnClickLeagueInfo() {
    if (!GameSocialAccountUtils::CanCompete()) {
        UiController::Instance()->ShowDialog("Alerts/SocialLogInAlert");
        return;
    }
    UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog")->Initialize();
}

}  // namespace Game
