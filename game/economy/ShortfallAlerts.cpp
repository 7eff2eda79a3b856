#include "game/economy/ShortfallAlerts.h"

#include <cmath>

#include "game/data/ConfigurationsExtensions.h"
#include "game/data/ConfigurationsUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileDialogs.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/EventManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(GoldAlertController, Amount)
FIELDS(ExchangeAlertController, AmountText, BuyText)
HANDLERS(ExchangeAlertController, OnNextBtnHandler)
FIELDS(SilverAlertController)
FIELDS(LuckyChipsAlertController)

using ResourceIdConstants::GOLD;

static std::string Coloured(const std::string& resource, int amount) {
    return ConfigurationsExtensions::GetColorAmount(
        *ConfigurationsExtensions::GetConfiguration(ResourceItem(resource, amount)), amount);
}

void GoldAlertController::Initialize(int need) { Amount->SetText(Coloured(GOLD, need)); }

void ExchangeAlertController::Offer(const std::string& id, int missing, int gold) {
    resource = id;
    amount = missing;
    fullPrice = gold;
    AmountText->SetText(Coloured(resource, amount));
    BuyText->SetText(std::to_string(fullPrice));
}

void ExchangeAlertController::OnNextBtnHandler() {
    const UserData& user = *GlobalData::UserProfile;
    int gold = UserProfileExtensions::GetResource(user, GOLD);
    if (gold < fullPrice) {
        UiController::Instance()->ShowDialog<GoldAlertController>("Alerts/GoldAlert")->Initialize(fullPrice - gold);
        return;
    }
    UserProfileExtensions::RemoveResource(user, GOLD, fullPrice);
    UserProfileExtensions::AddResource(user, resource, amount);
    if (Dialogs.ShowRewards) Dialogs.ShowRewards({ResourceItem(resource, amount)});
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    Close(false);
}

void SilverAlertController::SetAmount(int amount) {
    auto silverForGold = static_cast<float>(ConfigurationsExtensions::GetConstantInt("goldForSilver"));
    Offer(ResourceIdConstants::SILVER, amount, static_cast<int>(std::ceil(static_cast<float>(amount) / silverForGold)));
}

void LuckyChipsAlertController::Initialize(int needChips) {
    constexpr int Usual = 10;
    auto chip = ConfigurationsExtensions::GetConfiguration(ResourceItem(ResourceIdConstants::LUCKY_CHIP, 1));
    int price = chip->price.empty() ? Usual : ConfigurationsUtils::ParseResource(chip->price).Amount;
    Offer(ResourceIdConstants::LUCKY_CHIP, needChips, needChips * price);
}

}  // namespace Game
