#include "game/race/RetryAlertController.h"

#include "game/data/ConfigurationsExtensions.h"
#include "game/data/GlobalData.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/hub/SeriesUtils.h"

namespace Game {

FIELDS(RetryAlertController, priceGoldText, descriptionText)
HANDLERS(RetryAlertController, OnClickGold)

void RetryAlertController::OnCreated() {
    priceGold = ConfigurationsExtensions::GetConstantInt("retry_race_price");
    priceGoldText->SetText(std::to_string(priceGold));
}
void RetryAlertController::Initialize(int wins, RaceOrigin series) {
    lostRace = series;
    descriptionText->SetText(LocalizationManager::Get("retry_alert_description", wins));
}

void RetryAlertController::OnClickGold() {
    const UserData& user = *GlobalData::UserProfile;
    if (UserProfileExtensions::GetResource(user, "gold") < priceGold) return;
    UserProfileExtensions::RemoveResource(user, "gold", priceGold);
    if (auto* series = SeriesUtils::GetProgress(lostRace)) SeriesUtils::KeepStreak(*series);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    Close(true);
}

}  // namespace Game
