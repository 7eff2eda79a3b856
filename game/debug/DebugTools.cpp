#include "game/debug/DebugTools.h"

#include "engine/core/Format.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/debug/ShowFullLogController.h"
#include "game/debug/TestAds.h"
#include "game/debug/TestStore.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/HashMD5.h"
#include "game/online/AdsAlertController.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/MenuDialogs.h"

namespace Game::DebugTools {

static void SetMode(bool on) {
    GlobalData::IsDebug = on;
    TestStore::Switch(on);
    TestAds::Switch(on);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    EventManager::DispatchEvent(EventTypeConstants::DEBUG_MODE_CHANGED);
}

bool EnterMode(const std::string& code) {
    if (HashMD5::Md5Sum(code) != GlobalSettings::Keys().DebugDigest) return false;
    SetMode(true);
    return true;
}

void LeaveMode() {
    if (GlobalData::IsDebug) SetMode(false);
}

void ListResources(DropDown& resources, InputField& amount) {
    resources.Clear();
    for (auto& resource : GlobalData::Configurations->Resources)
        resources.Add(New<ValueOption<std::string>>(resource->id, resource->id));
    resources.SelectQuietly(0);
    amount.SetTextQuietly("1");
}

void AddResource(const DropDown& resources, const InputField& amount) {
    if (amount.text.empty()) return;
    const std::string& id = resources.Value<std::string>();
    int added = ParseInt(amount.text);
    Console::Info(Format("<color=#dddddd>Added resource: <color=#DAA520><b>\"{0}\"</b></color> in the amount of "
                         "<color=#DAA520><b>{1}</b></color></color>",
                         id, added),
                  ConsoleChannelType::Resources);
    UserProfileExtensions::AddResource(*GlobalData::UserProfile, id, added);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

void RemoveResource(const DropDown& resources, const InputField& amount) {
    if (amount.text.empty()) return;
    UserProfileExtensions::RemoveResource(*GlobalData::UserProfile, resources.Value<std::string>(),
                                          ParseInt(amount.text));
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

void ShowFullLog() { UiController::Instance()->ShowDialog<ShowFullLogController>("ShowFullLog")->Initialize(); }

Task<> ShowAd(AdsType type) {
    auto dialog = UiController::Instance()->ShowDialog<AdsAlertController>("Alerts/AdsAlert");
    dialog->Initialize(type);
    co_await dialog->Wait();
    MenuDialogs::Tell(dialog->Result ? "debug_ad_seen" : "debug_ad_none");
}

void ClearCaches() {
    GlobalData::ClearAllCarCacheData();
    CacheManager::Clear();
    MenuDialogs::Tell("debug_done");
}

}  // namespace Game::DebugTools
