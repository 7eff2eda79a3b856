#include "game/online/DisableAdsDialogController.h"

#include "game/online/BankStoreManager.h"

namespace Game {

FIELDS(DisableAdsDialogController)
HANDLERS(DisableAdsDialogController, OnBuyBtnHandler)

void DisableAdsDialogController::OnBuyBtnHandler() {
    BankStoreManager::Instance().InitiatePurchase("bankitem_pack_1", "ads");
    Close(true);
}

}  // namespace Game
