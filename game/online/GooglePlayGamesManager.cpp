#include "game/online/GooglePlayGamesManager.h"

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Storage.h"
#include "game/online/OutsideServices.h"

namespace Game::GooglePlayGamesManager {

static OutsideAccount signedIn;

const std::string& AccountId() { return signedIn.id; }
const std::string& AccountNickname() { return signedIn.nickname; }

static void OnAccountAuthenticated(const OutsideAccount& account) {
    bool success = !account.id.empty();
    if (!account.message.empty()) Console::Log("[GooglePlayGamesManager] " + account.message);
    Console::Log((success ? "[GooglePlayGamesManager] success login " : "[GooglePlayGamesManager] failed login ") +
                 account.nickname);
    bool changed = !success || signedIn.id != account.id;
    signedIn = account;
    if (changed) EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
    if (!OutsideServices::Games->IsAvailable()) return;  // nobody was asked
    GlobalData::GameSettings->LastMobileAuthState = success;
    GlobalData::SaveSettings();
}

void Authenticate(std::function<void(bool)> callback) {
    OutsideServices::Games->SignIn([callback](OutsideAccount account) {
        OnAccountAuthenticated(account);
        callback(!account.id.empty());
    });
}

void LogOut() {
    OutsideServices::Games->SignOut();
    Console::Log("[GooglePlayGamesManager] log out " + signedIn.nickname);
    signedIn = {};
    EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
}

}  // namespace Game::GooglePlayGamesManager
