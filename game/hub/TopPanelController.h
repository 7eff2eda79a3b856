#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

namespace Game {

class CarOnShowEvent;
class ProfileResourcesChangedEvent;

class TopPanelContext : public Context {
public:
    Property<Ptr<Sprite>> ClanCurrencyIcon;
    Property<std::string> ClanCurrency;  // in its colour
    Property<Ptr<Sprite>> Avatar;
    Property<std::string> EventCarXp, EventSkillpoints;
    Property<int> Experience;  // the player's level
    Property<float> ExperienceProgress;
    Property<int> Vip;            // nothing sets it
    Property<int> ExperienceCar;  // of the car that is shown, else of the active one
    Property<std::string> Skillpoints;
    Property<bool> HasSkillpoints, HasClanCurrency;  // a counter of what nobody gives would only ask for attention
    Property<std::string> Silver, Gold;
    Property<std::string> FriendsCurrency;
    Property<std::string> Fuel;  // nothing sets it
    Property<std::string> EventCurrency, ChampionshipCurrency, TournamentCurrency, ArenaCurrency;
    Property<std::string> AutopilotTicket;
    TYPE_OF(TopPanelContext, Context)
};

// All figures of the player in one strip, for screens without the panels of the hub. They change at once.
class TopPanelController : public Component {
public:
    void UpdateData() { UpdateContext(); }

    void UserProfileHandler();
    void ExperienceHandler();
    void ExperienceCarHandler();
    void SilverHandler();
    void GoldHandler();
    // These have no shop.
    void VipHandler() {}
    void SkillpointsHandler() {}
    void FuelHandler() {}
    void ArenaCurrencyHandler() {}
    void ChampionshipCurrencyHandler() {}
    void EventCurrencyHandler() {}
    void TournamentCurrencyHandler() {}
    void ClanCurrencyHandler() {}
    void FriendsCurrencyHandler() {}
    void AutopilotTicketHandler();

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(TopPanelController, Component)

private:
    void UpdateContext();
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void OnCarOnShow(const CarOnShowEvent& event);
    void OnAvatarUpdated();
    Ptr<TopPanelContext> context;
    Ptr<CarData> carOnShow;
};

}  // namespace Game
