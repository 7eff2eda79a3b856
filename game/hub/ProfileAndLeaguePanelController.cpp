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
       CurrentLeagueRatingPoints, CanClaimPrizeForPathToGlory, PathToGloryPrizes, NextGloryPrize, LeagueIndex,
       LeagueTitle, NextLeagueRatingPoints, CurrentProgress, Rating)
FIELDS(ProfileAndLeaguePanelController, usingOnResourcesUpdated, animationTime)
HANDLERS(ProfileAndLeaguePanelController, OnClickSettings, OnClickLeagueInfo)

using Panel = ProfileAndLeaguePanelController;

void Panel::OnCreated() { context = ContextOf<ProfileAndLeaguePanelContext>(Object()); }

void Panel::Listen(void (*change)(const std::string& event, const EventHandler& listener)) {
    change(ProfileResourcesChangedEvent::ID, {this, &Panel::OnResourcesUpdated});
    change(EventTypeConstants::AVATAR_CHANGED, {this, &Panel::UpdatePlayerAvatar});
    change(EventTypeConstants::NICKNAME_CHANGED, {this, &Panel::UpdatePlayerName});
    change(EventTypeConstants::LEAGUE_RATING_UPDATED, {this, &Panel::OnRatingUpdated});
    change(EventTypeConstants::PLAYER_EXP_UPDATED, {this, &Panel::OnExpUpdated});
    change(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED, {this, &Panel::OnAccountChanged});
    change(EventTypeConstants::LOCALIZATION_CHANGED, {this, &Panel::UpdateLeagueProgress});
}

void Panel::OnEnabled() {
    Listen(EventManager::AddEventListener);
    UpdateContext(false);
}

void Panel::OnDisabled() { Listen(EventManager::RemoveEventListener); }

void Panel::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (!usingOnResourcesUpdated) return;
    if (event.ResourceId == "xp") OnExpUpdated();
    if (event.ResourceId == "league_rating_points") OnRatingUpdated();
}

void Panel::OnAccountChanged() {
    UpdatePlayerName();
    UpdatePlayerAvatar();
}

void Panel::UpdateContext(bool withAni) {
    OnAccountChanged();
    UpdatePlayerLevel(withAni);
    UpdateLeagueRatingPoints(-1, withAni);
}

// --------------------------------------------------------------------------------------------------------- player

void Panel::UpdatePlayerName() { context->PlayerName = Profile().Nickname; }

void Panel::UpdatePlayerAvatar() {
    context->PlayerFlag = PanelFigures::Avatar();
    bool hasAccount = GameSocialAccountUtils::IsAuthenticated();
    if (!hasAccount || !*context->PlayerAvatar) UpdateAvatar(nullptr);
    if (!hasAccount) return;
    GameSocialAccountUtils::RequestPublicUserPicture([panel = Ref<Panel>(this)](const Ptr<Texture>& picture) {
        if (panel) panel->UpdateAvatar(picture);
    });
}

void Panel::UpdateAvatar(const Ptr<Texture>& picture) {
    context->PlayerAvatar =
        picture ? picture : ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", "avatar_default");
}

void Panel::UpdatePlayerLevel(bool withAni) {
    ExpAni.Stop();
    int experience = PanelFigures::Held("xp");
    if (!withAni) return ShowExperience(experience);
    ExpAni = PanelFigures::CountUp(*this, context->PlayerExp, experience, animationTime,
                                   [this](int value) { ShowExperience(value); });
}

void Panel::ShowExperience(int experience) {
    auto level = PanelFigures::LevelAt(experience, 0);
    context->PlayerExp = experience;
    context->PlayerLevel = level.index;
    context->PlayerLevelProgress = level.progress;
}

// --------------------------------------------------------------------------------------------------------- league

void Panel::UpdateLeagueRatingPoints(int rating, bool withAni) {
    RatingAni.Stop();
    int points = rating < 0 ? PanelFigures::Held("league_rating_points") : rating;
    ShowPathToGlory(points);
    if (!withAni) return ShowRating(points);
    RatingAni = PanelFigures::CountUp(*this, context->CurrentLeagueRatingPoints, points, animationTime,
                                      [this](int value) { ShowRating(value); });
}

void Panel::ShowRating(int points) {
    context->CurrentLeagueRatingPoints = points;
    UpdateLeagueProgress();
}

void Panel::UpdateLeagueProgress() {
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

void Panel::ShowPathToGlory(int points) {
    context->PathToGloryPrizes = PathToGlory::CountWaiting();
    context->CanClaimPrizeForPathToGlory = context->PathToGloryPrizes > 0;
    const auto& path = GlobalData::Configurations->PathToGlory;
    if (!path.empty())
        context->NextGloryPrize =
            New<ResourceContext>(ConfigurationsUtils::ParseResource(path[PathToGlory::Next(points)]->prize))->Icon;
}

// --------------------------------------------------------------------------------------------------------- buttons

void Panel::OnClickSettings(int) {
    auto profile = UiController::Instance()->ShowDialog<UserProfileController>("UserProfile");
    if (profile) profile->OnSettingsTabHandler();
}

void Panel::OnClickLeagueInfo() {
    if (!GameSocialAccountUtils::CanCompete()) {
        UiController::Instance()->ShowDialog("Alerts/SocialLogInAlert");
        return;
    }
    auto ladder = UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog");
    if (ladder) ladder->Initialize();
}

}  // namespace Game
