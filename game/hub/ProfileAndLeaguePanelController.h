#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigCompetition.h"

namespace Game {

class ProfileResourcesChangedEvent;

class ProfileAndLeaguePanelContext : public Context {
public:
    Property<std::string> PlayerName;
    Property<Ptr<Texture>> PlayerAvatar;  // the picture of the account, else a default one
    Property<Ptr<Sprite>> PlayerFlag;     // the one chosen in the game
    Property<int> PlayerExp;
    Property<int> PlayerLevel;
    Property<float> PlayerLevelProgress;
    Property<int> CurrentLeagueRatingPoints;
    Property<bool> CanClaimPrizeForPathToGlory;
    Property<int> PathToGloryPrizes;       // that wait there
    Property<Ptr<Sprite>> NextGloryPrize;  // ahead on the path to glory
    Property<bool> HasGloryPrize;
    Property<float> GloryProgress;  // towards it
    Property<int> LeagueIndex;
    Property<std::string> LeagueTitle;
    Property<int> NextLeagueRatingPoints;
    Property<float> CurrentProgress;
    Property<std::string> Rating;
    TYPE_OF(ProfileAndLeaguePanelContext, Context)
};

// Who the player is, their level and their league. Gains count up; what follows from a figure follows the one shown.
class ProfileAndLeaguePanelController : public Component {
public:
    bool usingOnResourcesUpdated = true;  // follows the purse by itself, else only the events of its two figures
    float animationTime = 1;              // of a count, seconds

    void OnClickSettings(int tab);
    void OnClickLeagueInfo();

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(ProfileAndLeaguePanelController, Component)

private:
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void OnRatingUpdated() { UpdateLeagueRatingPoints(-1, true); }
    void OnExpUpdated() { UpdatePlayerLevel(true); }
    void OnAccountChanged();

    void UpdateContext(bool withAni);
    void UpdatePlayerName();
    void UpdatePlayerAvatar();
    void UpdateAvatar(const Ptr<Texture>& picture);
    void UpdatePlayerLevel(bool withAni);
    void UpdateLeagueRatingPoints(int rating, bool withAni);  // below 0: what the player has
    void UpdateLeagueProgress();
    void ShowExperience(int experience);
    void ShowRating(int points);
    void ShowPathToGlory(int points);

    Ptr<ProfileAndLeaguePanelContext> context;
    Ptr<LeagueConfig> config, nextConfig;
    Started<> RatingAni, ExpAni;
    int ratingGoal = 0, expGoal = 0;  // where they end
};

}  // namespace Game
