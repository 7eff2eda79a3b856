#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

#include "engine/core/Json.h"
#include "engine/files/Resources.h"
#include "game/data/Configurations.h"
#include "game/data/ConstantConfigType.h"
#include "game/data/SecurityUtils.h"
#include "tools/configuration/Rows.h"

// configuration <content folder>
// Packs Configuration/*.json and Texts/*.json into the game's configuration, "Configs/Config", and the texts that it
// needs even without one, Texts/System.json, into "Configs/SystemMessages".

namespace fs = std::filesystem;
using Configuration::Json;

static std::string Read(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    if (!file) throw std::runtime_error("can't read " + path.string());
    return std::move(text).str();
}

// Some names stand in both folders.
static std::string Shown(const fs::path& path) { return (path.parent_path().filename() / path.filename()).string(); }

static void Write(const fs::path& path, const std::string& text) {
    std::ofstream file(path, std::ios::binary);
    file << text;
    if (!file.flush()) throw std::runtime_error("can't write " + path.string());
}

static std::vector<fs::path> Sources(const fs::path& folder) {
    std::vector<fs::path> files;
    for (auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// A misspelt field would be passed over when the game loads; here it is an error.
static void CheckFields(const Json& row, const Engine::Record& record) {
    for (auto& [key, value] : row.items())
        if (!record.Find(key)) throw std::runtime_error("\"" + key + "\" is no field of " + std::string(record.name));
}

static void AddList(Json& document, const std::string& list, const Json& rows, const Json& templates) {
    const Engine::Field* field = Game::Configurations::StaticRecord().Find(list);
    if (!field) throw std::runtime_error("the configuration has no such list");
    const Engine::Record& record = field->type->element->element->record();
    for (const Json& source : rows) {
        try {
            Json made = Json::array();
            for (Json& row : Configuration::ExpandRow(source, templates)) {
                CheckFields(row, record);
                made.push_back(std::move(row));
            }
            Engine::FromJson<Game::Configurations>(Json{{list, made}}.dump());  // finds what has another type
            for (Json& row : made) document[list].push_back(std::move(row));
        } catch (const std::exception& error) {
            throw std::runtime_error(error.what() + std::string(" in ") + source.dump().substr(0, 100));
        }
    }
}

static void CheckConstants(const Json& rows) {
    std::set<std::string> known(std::begin(Game::ConstantConfigType), std::end(Game::ConstantConfigType));
    for (auto& row : rows)
        if (!known.erase(row["id"])) throw std::runtime_error("nothing reads the constant " + row["id"].dump());
    if (!known.empty()) throw std::runtime_error("the constant \"" + *known.begin() + "\" is missing");
}

static Json Parse(const fs::path& path) {
    std::vector<std::set<std::string>> keys;  // of the objects around the place that is read
    auto refuseTwice = [&](int, Json::parse_event_t event, Json& key) {
        if (event == Json::parse_event_t::object_start) keys.emplace_back();
        if (event == Json::parse_event_t::object_end) keys.pop_back();
        if (event == Json::parse_event_t::key && !keys.back().insert(key).second)
            throw std::runtime_error(key.dump() + " stands twice");
        return true;
    };
    try {
        return Json::parse(Read(path), refuseTwice);
    } catch (const std::exception& error) {
        throw std::runtime_error(Shown(path) + ": " + error.what());
    }
}

static void AddFile(Json& document, const fs::path& path) {
    Json file = Parse(path);
    Json templates = file.value("Templates", Json::object());
    for (auto& [list, rows] : file.items()) {
        if (list == "Templates") continue;
        try {
            if (list != "Constants") {
                AddList(document, list, rows, templates);
                continue;
            }
            for (auto& [key, value] : rows.items())
                document[list].push_back({{"id", key}, {"value", value.is_string() ? value : Json(value.dump())}});
        } catch (const std::exception& error) {
            throw std::runtime_error(Shown(path) + ", " + list + ": " + error.what());
        }
    }
}

static Json Texts(const fs::path& path) {
    Json texts = Parse(path), rows = Json::array();
    for (auto& [key, text] : texts.items()) {
        for (const char* language : {"eng", "rus"})
            if (!text.contains(language) || !text[language].is_string())
                throw std::runtime_error(Shown(path) + ": \"" + key + "\" has no text \"" + language + "\"");
        rows.push_back({{"id", key}, {"rus", text["rus"]}, {"eng", text["eng"]}});
    }
    return rows;
}

int main(int count, char** arguments) {
    try {
        if (count != 2) throw std::runtime_error("asks for the content folder");
        fs::path content = arguments[1];
        Engine::Resources::SetRoots({content});  // the keys are in its "Settings"
        Json document;
        for (const fs::path& path : Sources(content / "Configuration")) AddFile(document, path);
        std::set<std::string> keys;
        for (const fs::path& path : Sources(content / "Texts"))
            for (Json& row : Texts(path)) {
                if (!keys.insert(row["id"]).second)
                    throw std::runtime_error(Shown(path) + ": another file has the text " + row["id"].dump());
                document["Localization"].push_back(std::move(row));
            }

        CheckConstants(document["Constants"]);
        std::string text = document.dump();
        Game::Configurations::Load(text);  // finds ids that stand twice
        Write("Configs/Config.txt", Game::SecurityUtils::EncryptConfiguration(text));
        Write("Configs/SystemMessages.json",
              Json{{"SystemMessages", Texts(content / "Texts" / "System.json")}}.dump(1));
    } catch (const std::exception& error) {
        std::cerr << "configuration: " << error.what() << "\n";
        return 1;
    }
}
