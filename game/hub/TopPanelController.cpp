#include "game/hub/TopPanelController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TopPanelContext, ClanCurrencyIcon, ClanCurrency, Avatar, EventCarXp, EventSkillpoints, Experience,
       ExperienceProgress, Vip, ExperienceCar, Skillpoints, HasSkillpoints, HasClanCurrency, Silver, Gold,
       FriendsCurrency, Fuel, EventCurrency, ChampionshipCurrency, TournamentCurrency, ArenaCurrency, AutopilotTicket)
FIELDS(TopPanelController)
HANDLERS(TopPanelController, UserProfileHandler, ExperienceHandler, ExperienceCarHandler, SilverHandler, GoldHandler,
         VipHandler, SkillpointsHandler, FuelHandler, ArenaCurrencyHandler, ChampionshipCurrencyHandler,
         EventCurrencyHandler, TournamentCurrencyHandler, ClanCurrencyHandler, FriendsCurrencyHandler,
         AutopilotTicketHandler)

namespace {

struct Amount {
    const char* resource;
    Property<std::string> TopPanelContext::* shown;
};
constexpr Amount amounts[] = {
    {"silver", &TopPanelContext::Silver},
    {"gold", &TopPanelContext::Gold},
    {"arena_currency", &TopPanelContext::ArenaCurrency},
    {"tournament_currency", &TopPanelContext::TournamentCurrency},
    {"championship_currency", &TopPanelContext::ChampionshipCurrency},
    {"event_currency", &TopPanelContext::EventCurrency},
    {"event_carXP", &TopPanelContext::EventCarXp},
    {"event_skillpoints", &TopPanelContext::EventSkillpoints},
    {"friends_currency", &TopPanelContext::FriendsCurrency},
    {"autopilot_ticket", &TopPanelContext::AutopilotTicket},
};
constexpr const char* shownOtherwise[] = {"xp", "skillpoints", "clan_currency"};
constexpr int SkillpointsShown = 10;  // "3/10"; more than ten can be held

bool IsShown(const std::string& resource) {
    return std::ranges::any_of(amounts, [&](const Amount& amount) { return resource == amount.resource; }) ||
           std::ranges::find(shownOtherwise, resource) != std::end(shownOtherwise);
}

}  // namespace

void TopPanelController::OnCreated() {
    context = ContextOf<TopPanelContext>(Object());
    auto clan = First(GlobalData::Configurations->Resources,
                      [](const ResourceConfig& resource) { return resource.id == "clan_currency"; });
    if (clan) context->ClanCurrencyIcon = ResourcesManager::Load<Sprite>("Sprites/{0}", clan->image);
}

void TopPanelController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &TopPanelController::OnResourcesUpdated);
    Listen(EventManager::Instance(), CarOnShowEvent::ID, &TopPanelController::OnCarOnShow);
    Listen(EventManager::Instance(), EventTypeConstants::AVATAR_CHANGED, &TopPanelController::OnAvatarUpdated);
    Listen(EventManager::Instance(), EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, &TopPanelController::UpdateContext);
    Listen(EventManager::Instance(), EventTypeConstants::CAR_RANK_UPDATED, &TopPanelController::UpdateContext);
    UpdateContext();  // much may have been bought on a screen above
    OnAvatarUpdated();
}

void TopPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (IsShown(event.ResourceId)) UpdateContext();
}

void TopPanelController::OnCarOnShow(const CarOnShowEvent& event) {
    carOnShow = event.car;
    UpdateContext();
}

void TopPanelController::OnAvatarUpdated() { context->Avatar = PanelFigures::Avatar(); }

void TopPanelController::UpdateContext() {
    auto level = PanelFigures::LevelAt(PanelFigures::Held("xp"));
    context->Experience = level.index;
    context->ExperienceProgress = level.progress;
    Ptr<CarData> car = carOnShow ? carOnShow : UserProfileExtensions::GetActiveCar(User());
    context->ExperienceCar = car ? car->FinishCount : 0;
    context->Skillpoints = Format("{0}/{1}", PanelFigures::Held("skillpoints"), SkillpointsShown);
    context->ClanCurrency = PanelFigures::ColourAmount("clan_currency");
    context->HasSkillpoints = PanelFigures::Held("skillpoints") > 0;
    context->HasClanCurrency = PanelFigures::Held("clan_currency") > 0;
    for (const Amount& amount : amounts)
        (*context).*amount.shown = ConfigurationsExtensions::GetAmount(PanelFigures::Held(amount.resource));
}

void TopPanelController::UserProfileHandler() { UiController::Instance()->ShowDialog("UserProfile"); }
void TopPanelController::ExperienceHandler() { UiController::Instance()->ShowDialog("Alerts/PlayerExperienceAlert"); }
void TopPanelController::ExperienceCarHandler() { UiController::Instance()->ShowDialog("Alerts/CarExperienceAlert"); }
void TopPanelController::SilverHandler() { MarketController::Open(MarketControllerTab::ConvertGold); }
void TopPanelController::GoldHandler() { MarketController::Open(MarketControllerTab::Gold); }

void TopPanelController::AutopilotTicketHandler() {
    UiController::Instance()->ShowDialog("Alerts/AutopilotTicketAlert");
}

}  // namespace Game
