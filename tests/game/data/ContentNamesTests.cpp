#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <sstream>

#include "engine/core/TextTools.h"
#include "engine/draw/Model.h"
#include "engine/draw/Texture.h"
#include "engine/files/Resources.h"
#include "engine/sound/AudioClip.h"
#include "game/data/GlobalData.h"
#include "game/rules/ConfigurationsExtensions.h"

using namespace Game;

namespace {

using Names = std::vector<std::string>;

template <class T, class Get>
Names All(const List<Ptr<T>>& list, Get get) {
    std::set<std::string> names;
    for (auto& entry : list) names.insert(get(*entry));
    names.erase("");
    return {names.begin(), names.end()};
}

Names Parts(const std::string& type) {
    return All(GlobalData::Configurations->ExternalParts,
               [&](auto& part) { return part.typeId == type ? part.id : std::string(); });
}

// What the names in braces stand for.
std::map<std::string, Names> Groups() {
    GlobalData::LoadConfigurations(true);
    const Configurations& all = *GlobalData::Configurations;
    return {{"car", All(all.Cars, [](auto& car) { return car.id; })},
            {"class", All(all.CarClasses, [](auto& kind) { return kind.id; })},
            {"track", All(all.Tracks, [](auto& track) { return track.scene + "/" + track.road; })},
            {"place", All(all.Tracks, [](auto& track) { return track.scene; })},
            {"road", All(all.Tracks, [](auto& track) { return track.road; })},
            {"traffic", All(all.Traffic, [](auto& traffic) { return traffic.prefab; })},
            {"vinyl", All(all.Vinyls, [](auto& vinyl) { return vinyl.textureName; })},
            {"category", All(all.Vinyls, [](auto& vinyl) { return vinyl.category; })},
            {"bot", All(all.Bots, [](auto& bot) { return bot.filename; })},
            {"avatar", All(all.Avatars, [](auto& avatar) { return avatar.name; })},
            {"disk", Parts("disk")},
            {"tyre", Parts("tyre")}};
}

// Every text that a line stands for.
void Expand(const std::string& line, const std::map<std::string, Names>& groups, Names& into) {
    size_t open = line.find('{'), close = line.find('}');
    if (open == line.npos) return into.push_back(line);
    std::string inner = line.substr(open + 1, close - open - 1);
    if (inner.find('|') != inner.npos) {
        for (const std::string& choice : Split(inner, '|'))
            Expand(line.substr(0, open) + choice + line.substr(close + 1), groups, into);
        return;
    }
    for (std::string text : groups.at(inner)) {
        std::string whole = line;
        for (size_t at; (at = whole.find("{" + inner + "}")) != whole.npos;) whole.replace(at, inner.size() + 2, text);
        Expand(whole, groups, into);
    }
}

bool IsReadable(ResourceKind kind, const std::string& name) {
    const auto* file = Resources::Find(kind, name);
    return file && !Resources::Read(*file).empty();
}

// A broken picture becomes a magenta square of 2 pixels to a side at most.
bool IsWhole(const Ptr<Texture>& texture) { return texture && texture->Width() > 2; }

const std::map<std::string, std::function<bool(const std::string&)>> Readers = {
    {"Texture", [](auto& name) { return IsWhole(Texture::Load(name)); }},
    {"Cubemap", [](auto& name) { return IsWhole(Texture::LoadCube(name)); }},
    {"Sound", [](auto& name) { return AudioClip::Load(name) != nullptr; }},
    {"Text", [](auto& name) { return GlobalData::Configurations->Localization_dic.contains(name); }},
    {"Constant", [](auto& name) { return GlobalData::Configurations->Constants_dic.contains(name); }},
    {"Resource", [](auto& name) { return GlobalData::Configurations->Resources_dic.contains(name); }},
    {"Data", [](auto& name) { return IsReadable(ResourceKind::Data, name); }},
    {"Document", [](auto& name) { return IsReadable(ResourceKind::Document, name); }},
    {"Model", [](auto& name) { return Model::Load(name) != nullptr; }}};

}  // namespace

TEST(Content, HoldsEveryNameOfTheList) {
    std::ifstream file(SOURCE_FOLDER "/tests/content/Names.txt");
    auto groups = Groups();
    Names missing;
    int count = 0;
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#') continue;
        Names lines;
        Expand(line, groups, lines);
        EXPECT_FALSE(lines.empty()) << line;
        for (const std::string& entry : lines) {
            std::istringstream words(entry);
            std::string kind, name, colon;
            words >> kind >> name >> colon;
            ++count;
            if (!Readers.at(kind)(name)) {
                missing.push_back(kind + " " + name);
                continue;
            }
            for (std::string part; words >> part;)
                if (!Model::Load(name)->Find(part)) missing.push_back(name + ": " + part);
        }
    }
    Texture::ForgetLoaded();
    EXPECT_GT(count, 300);
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST(Content, EveryJsonFileCanBeRead) {
    for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/content")) {
        if (entry.path().extension() != ".json") continue;
        std::ifstream file(entry.path());
        try {
            EXPECT_FALSE(nlohmann::json::parse(file, nullptr, true, true).empty()) << entry.path();
        } catch (const nlohmann::json::parse_error& error) {
            ADD_FAILURE() << entry.path() << ": " << error.what();
        }
    }
}

// Texts of the code that look like names of resources, {0} standing for anything.
TEST(Content, HoldsWhatTheCodeNames) {
    const std::string drawn = "Textures/Fonts/{0}";  // letters, which fonts draw by themselves
    Names all;
    for (auto kind : {ResourceKind::Document, ResourceKind::Picture, ResourceKind::Model, ResourceKind::Sound,
                      ResourceKind::Shader, ResourceKind::Font, ResourceKind::Material, ResourceKind::Data})
        for (const std::string& name : Resources::Names(kind)) all.push_back(name);
    std::set<std::string> folders;
    for (const std::string& name : all)
        if (name.find('/') != name.npos) folders.insert(name.substr(0, name.find('/')));

    std::set<std::string> missing, used;
    const std::regex text("\"([A-Za-z]+)/([A-Za-z0-9_{}/]*)\"");
    for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/game")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        std::ostringstream whole;
        whole << file.rdbuf();
        std::string source = whole.str();
        for (std::sregex_iterator found(source.begin(), source.end(), text), end; found != end; ++found) {
            if (!folders.contains((*found)[1])) continue;
            std::string name = found->str().substr(1, found->length() - 2);
            std::string pattern = std::regex_replace(name, std::regex("\\{[0-9]\\}"), "[^/]+(/[^/]+)*");
            if (name.ends_with("/")) pattern += ".+";
            const std::regex shape(pattern + "(_px|/.+)?");
            bool exists = std::ranges::any_of(all, [&](auto& known) { return std::regex_match(known, shape); });
            if (!exists && name != drawn) missing.insert(name);
            used.insert(name);
        }
    }
    EXPECT_GT(used.size(), 30u);
    EXPECT_THAT(missing, testing::IsEmpty());
}
