#pragma once

#include <array>
#include <string>

#include "engine/core/Format.h"
#include "game/Game.h"

namespace Game {

// The texts of the game by key, in English and Russian: from the configuration, else from a few built-in ones that
// serve before there is a configuration. A missing text shows its key.
class LocalizationManager {
public:
    static constexpr int English = 10, Russian = 30;  // the platform's numbers of languages
    static constexpr std::array SupportedLanguages = {English, Russian};

    template <class... Parameters>
    static std::string Get(const std::string& key, const Parameters&... parameters) {
        std::string text = Find(key);
        if constexpr (sizeof...(parameters) == 0)
            return text;
        else
            return key.empty() ? text : Format(text, parameters...);
    }
    // For one it is the text "<key>_one", else "<key>_many", where there is such a text. Russian goes by the last
    // digit, and has "<key>_few" for 2 to 4.
    static std::string GetFor(int count, const std::string& key);
    static std::string Look(const std::string& key);  // nothing when there is no such text
    static void Initialize(int language);             // any other than the two becomes English
    static int CurrentLanguage();
    static void ClearCache();

private:
    static std::string Find(const std::string& key);
};

namespace LanguageHelper {
std::string Get2LetterISOCodeFromSystemLanguage(int language);  // "EN" for an unknown one
std::string NameOf(int language);  // "English", "Russian", or the code of one that the game doesn't speak
}  // namespace LanguageHelper

}  // namespace Game
