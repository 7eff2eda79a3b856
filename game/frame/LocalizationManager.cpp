#include "game/frame/LocalizationManager.h"

#include <array>
#include <unordered_map>

#include "engine/core/TextTools.h"
#include "engine/files/JsonFile.h"
#include "engine/scene/Texts.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"

namespace Game {

namespace {

struct SystemMessagesConfig {
    List<Ptr<LocalizationConfig>> SystemMessages;
    TYPE(SystemMessagesConfig)
};
FIELDS(SystemMessagesConfig, SystemMessages)

int currentLanguage = LocalizationManager::English;
std::unordered_map<std::string, Ptr<LocalizationConfig>> cache;

const std::string& TextOf(const LocalizationConfig& entry) {
    return currentLanguage == LocalizationManager::Russian ? entry.rus : entry.eng;
}

const List<Ptr<LocalizationConfig>>& Standby() {
    static const auto messages = TryJsonFile<SystemMessagesConfig>("Configs/SystemMessages");
    return messages.SystemMessages;
}

Ptr<LocalizationConfig> EntryOf(const std::string& key) {
    if (auto found = cache.find(key); found != cache.end()) return found->second;
    if (!GlobalData::Configurations) return nullptr;
    auto& texts = GlobalData::Configurations->Localization_dic;
    auto found = texts.find(key);
    return found == texts.end() ? nullptr : found->second;
}

std::string WithLines(std::string text) {
    for (size_t at = text.find("\\n"); at != text.npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
    return text;
}

// Documents name texts by key.
const bool servesDocuments = [] {
    Texts::All().SetSource([](const std::string& key) { return LocalizationManager::Look(key); });
    return true;
}();

}  // namespace

std::string LocalizationManager::Find(const std::string& key) {
    std::string text = Look(key);
    return text.empty() ? WithLines(key) : text;
}

std::string LocalizationManager::GetFor(int count, const std::string& key) {
    const int ones = count / 10 % 10 == 1 ? 0 : count % 10;  // 11 to 19 end like 10
    const bool isRussian = currentLanguage == Russian;
    const bool isOne = isRussian ? ones == 1 : count == 1, isFew = isRussian && ones >= 2 && ones <= 4;
    std::string own = Look(key + (isOne ? "_one" : isFew ? "_few" : "_many"));
    if (own.empty() && count != 1) own = Look(key + "_many");
    return own.empty() ? Find(key) : own;
}

std::string LocalizationManager::Look(const std::string& key) {
    std::string normal = ToLower(Trim(key));
    if (normal.empty()) return "";
    Ptr<LocalizationConfig> entry = EntryOf(normal);
    if (!entry || TextOf(*entry).empty())
        entry = First(Standby(), [&](const LocalizationConfig& message) { return message.id == normal; });
    if (entry) cache[normal] = entry;
    return entry ? WithLines(TextOf(*entry)) : "";
}

void LocalizationManager::Initialize(int language) {
    int chosen = language == Russian ? Russian : English;
    if (chosen == currentLanguage) return;
    currentLanguage = chosen;
    ClearCache();
    Texts::All().Changed();
    EventManager::DispatchEvent(EventTypeConstants::LOCALIZATION_CHANGED);
}

int LocalizationManager::CurrentLanguage() { return currentLanguage; }
void LocalizationManager::ClearCache() { cache.clear(); }

std::string LanguageHelper::Get2LetterISOCodeFromSystemLanguage(int language) {
    static constexpr std::array codes = {"AF", "AR", "EU", "BY", "BG", "CA", "ZH", "CS", "DA", "NL",
                                         "EN", "ET", "FO", "FI", "FR", "DE", "EL", "IW", "HU", "IS",
                                         "IN", "IT", "JA", "KO", "LV", "LT", "NO", "PL", "PT", "RO",
                                         "RU", "SH", "SK", "SL", "ES", "SV", "TH", "TR", "UK", "VI"};
    return language >= 0 && language < static_cast<int>(codes.size()) ? codes[static_cast<size_t>(language)] : "EN";
}

std::string LanguageHelper::NameOf(int language) {
    if (language == LocalizationManager::English) return "English";
    if (language == LocalizationManager::Russian) return "Russian";
    return Get2LetterISOCodeFromSystemLanguage(language);
}

}  // namespace Game
