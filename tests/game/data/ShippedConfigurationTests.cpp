#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <regex>
#include <set>

#include "engine/core/Json.h"
#include "engine/core/TextTools.h"
#include "engine/files/JsonFile.h"
#include "engine/files/Resources.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/GarageCameraConfigAsset.h"
#include "game/camera/RaceCameraConfigAsset.h"
#include "game/car/CarLights.h"
#include "game/data/GlobalData.h"
#include "game/debug/CarAudioMixer.h"
#include "game/garage/GarageCarChangedCutsceneController.h"
#include "game/hub/AutoraceCutsceneController.h"
#include "game/minigames/DonutsWay.h"
#include "game/presentation/PathData.h"
#include "game/presentation/PrerenderSpawnerDataAsset.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"

using namespace Game;

namespace {

const Configurations& Shipped() {
    GlobalData::LoadConfigurations(true);
    return *GlobalData::Configurations;
}

// Calls for every text in every list: "Cars.wheels", the text.
void EachText(const Type& type, const void* value, const std::string& place,
              const std::function<void(const std::string& place, const std::string& text)>& visit) {
    if (type.kind == Kind::Text) visit(place, *static_cast<const std::string*>(value));
    if (type.kind == Kind::Pointer) EachText(*type.element, type.get(value), place, visit);
    if (type.kind == Kind::List)
        for (size_t i = 0; i < type.count(value); ++i)
            EachText(*type.element, type.at(const_cast<void*>(value), i), place, visit);
    if (type.kind == Kind::Record)
        for (const Record* record = &type.record(); record; record = record->Parent())
            for (const Field& field : record->fields)
                EachText(*field.type, field.In(value),
                         place.empty() ? std::string(field.name) : place + "." + std::string(field.name), visit);
}

// Who reads passes over what he doesn't know: a misspelt key would be a setting without effect.
void ExpectKnownKeys(const std::string& file, const std::string& text, const std::string& known) {
    const std::regex key("\"\\w+\":");
    for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
        EXPECT_TRUE(known.find(found->str()) != known.npos) << file << ": unknown key " << found->str();
}
template <class T>
void ExpectKnownKeys(const std::string& file) {
    const auto* found = Resources::Find(ResourceKind::Data, file);
    ASSERT_TRUE(found) << file;
    ExpectKnownKeys(file, Resources::Read(*found), ToJson(ReadJsonFile<T>(file)));
}

template <class T, class Key>
std::set<std::string> Ids(const List<Ptr<T>>& list, Key key) {
    std::set<std::string> ids;
    for (auto& entry : list) ids.insert((*entry).*key);
    return ids;
}

std::set<std::string> Words(const std::string& text) {
    std::set<std::string> words;
    for (const std::string& word : Split(text, ' ')) words.insert(word);
    return words;
}

}  // namespace

TEST(ShippedConfiguration, WhateverARecordNamesExists) {
    const Configurations& all = Shipped();
    auto resources = Ids(all.Resources, &ResourceConfig::id),
         crateKinds = Ids(all.LeagueCrates, &LeagueCratesConfig::type);
    auto resourceOf = [&](const char* kind) {
        return [&all, kind](const std::string& id) {
            auto found = all.Resources_dic.find(id);
            return found != all.Resources_dic.end() && found->second->type == kind;
        };
    };
    auto in = [](std::set<std::string> ids) { return [ids](const std::string& id) { return ids.contains(id); }; };
    auto prize = [&](const std::string& text) { return !ConfigurationsUtils::ParseResources({text}).empty(); };
    auto picture = [](const std::string& name) {
        return Resources::Find(ResourceKind::Picture, "Sprites/" + name) != nullptr;
    };
    auto cars = in(Ids(all.Cars, &CarConfig::id)), brands = in(Ids(all.Brands, &BrandsConfig::id));
    auto paints = in(Ids(all.Paints, &PaintConfig::id)), tracks = in(Ids(all.Tracks, &TrackConfig::id));

    struct {
        std::string places;
        std::function<bool(const std::string&)> exists;
    } rules[] = {
        {"Cars.blueprintId LuckyCars.car LeagueCrates.blueprintsPool", resourceOf("blueprint")},
        {"LeagueCrates.partsPool CarUpgradeCards.id", resourceOf("ucard")},
        {"Boosters.id", resourceOf("booster")},
        {"LeagueCrates.id LeagueCrates.name ResourcesDefault.id ResourcesRecharge.resource TimeTasks.resource",
         in(resources)},
        {"Cars.carClass Tournament.carClass Championship.carClass", in(Ids(all.CarClasses, &CarClassConfig::id))},
        {"CarUpgradeCards.brand Tournament.partBrands", brands},
        {"CarUpgradeCardsCombo.model Stance.modelId TestDrive.car CarUpgradeStages.carId", cars},
        {"Cars.bodyPaints", paints},
        {"Cars.paints",
         [&](auto& text) { return paints(text.substr(text.find(':') + 1, text.find('(') - text.find(':') - 1)); }},
        {"CarUpgradeCardsCombo.combo", [&](auto& text) { return brands(text.substr(0, text.find(':'))); }},
        {"Championship.track Career.trackId", tracks},
        {"Career.rival1 Career.rival2 Career.rival3", in(Ids(all.Bots, &BotConfig::id))},
        {"Bots.icon", in(Ids(all.Avatars, &AvatarConfig::name))},
        {"LeagueCratesQueue.type", in(crateKinds)},
        {"ResourcesRecharge.restore", [&](auto& key) { return all.Constants_dic.contains(key); }},
        {"Resources.price Cars.costOfStar Cars.cogUpgradePrizes Cars.tourPrizes Levels.reward "
         "CarTuningRewards.prizeVip "
         "CarRacingRewards.prizeVip CarUpgradeCards.pricePerLevel Bank.mainPrize Bank.otherPrizes Codes.prize "
         "LeagueCrates.loot "
         "PathToGlory.prize Quests.prize Achievements.prize Contracts.lootPerHour DailyReward.prizes "
         "TimeSlotsTasks.prize "
         "MissionsSponsored.prize LuckyCars.prizes TestDrive.prize Tournament.restartPrice "
         "SeasonRewards.prize_top1 "
         "SeriesMissions.racePrize SeriesMissions.donutsPrize SeriesPrizePool.prize",
         prize},
        {"Challenge.prize", prize},
        {"CarClasses.icon CarTechLevels.cogImg CarUpgradeCards.imgObject CarUpgradeCards.imgBrand Brands.imgBrand "
         "Resources.image "
         "Resources.imageType Resources.imageBack Resources.imageBackground LeagueCrates.img Quests.img "
         "Achievements.image "
         "Contracts.icon TimeSlotsTasks.image RaceModes.icon RaceModes.infoGraphics Championship.img "
         "TestDrive.prizeImg Bank.image "
         "Bank.background",
         picture},
        {"Avatars.name", [&](auto& name) { return picture("Avatars/" + name); }},
        {"Cars.id Cars.blueprintId CarClasses.name CarUpgradeCards.name CarUpgradeCards.rarity CarUpgradeCards.type "
         "Resources.id "
         "LeagueCrates.name League.name RaceModes.desc Boosters.desc Bank.desc Career.title Career.text "
         "Tournament.name "
         "Tournament.raceType Championship.title Championship.titleRaceType Championship.titleCarRarity "
         "Championship.titleCarClass "
         "Quests.desc Achievements.title Achievements.description Contracts.title Contracts.description "
         "TimeTasks.description "
         "TimeSlotsTasks.description",
         [&](auto& key) {
             // Cards and the crates of a league have a name of their own.
             return all.Localization_dic.contains(ToLower(key)) || resourceOf("ucard")(key) ||
                    First(all.LeagueCrates, [&](auto& crate) { return crate.id == key; });
         }}};

    std::set<std::string> missing, unseen;
    for (auto& [places, exists] : rules) unseen.merge(Words(places));
    EachText(*TypePointer<Configurations>, &all, "", [&](const std::string& place, const std::string& text) {
        if (!text.empty()) unseen.erase(place);
        for (auto& [places, exists] : rules)
            if (!text.empty() && Words(places).contains(place) && !exists(text)) missing.insert(place + ": " + text);
    });
    EXPECT_THAT(missing, testing::IsEmpty());
    EXPECT_THAT(unseen, testing::IsEmpty());  // the table above names what there is
}

// One whose words nobody tells keeps its place for good.
TEST(ShippedConfiguration, EveryQuestCanBeDone) {
    const Configurations& all = Shipped();
    std::set<std::string> told = {"collect carXP"};
    for (auto& car : all.Cars)
        for (const char* action : {"win", "finish", "drift", "nitro", "kill_traffic"})
            for (const std::string& kind : {car->carClass, all.Resources_dic.at(car->blueprintId)->rarity})
                told.insert(std::string(action) + " car:" + kind);
    for (auto& crate : all.LeagueCrates) told.insert("open crate:" + crate->type);
    for (auto& card : all.CarUpgradeCards)
        told.insert({"upgrade brand:" + card->brand, "upgrade ucard:" + card->rarity, "collect ucard:" + card->brand});
    for (auto& resource : all.Resources) {
        const std::string& type = resource->type;
        if (type == "ucard" || type == "blueprint") told.insert("collect " + type + ":" + resource->rarity);
        if (type == "currency" || type == "experience") told.insert("collect " + resource->id);
    }
    for (auto& quest : all.Quests) {
        std::string words = quest->action + " " + quest->subject;
        EXPECT_TRUE(told.contains(words)) << quest->id << ": " << words;
    }
}

TEST(ShippedConfiguration, EveryTextHasBothLanguages) {
    for (auto& text : Shipped().Localization) {
        EXPECT_FALSE(text->eng.empty() || text->rus.empty()) << text->id;
        EXPECT_EQ(text->id, ToLower(Trim(text->id)));
        EXPECT_EQ(GlobalData::Configurations->Localization_dic[text->id], text) << text->id << " has two texts";
        for (const char* place : {"{0}", "{1}", "{2}"})
            EXPECT_EQ(text->eng.find(place) == std::string::npos, text->rus.find(place) == std::string::npos)
                << text->id;
    }
}

TEST(ShippedConfiguration, TablesHaveTheFormThatTheRulesExpect) {
    const Configurations& all = Shipped();
    for (const Field& field : Configurations::StaticRecord().fields)
        EXPECT_TRUE(field.name == "Constants" || field.type->count(field.In(&all)) > 0) << field.name;
    auto fromZero = [](auto& list, auto start) {
        EXPECT_LE((*list[0]).*start, 0);
        for (size_t i = 1; i < list.size(); ++i) EXPECT_GT((*list[i]).*start, (*list[i - 1]).*start);
    };
    fromZero(all.Levels, &PlayerLevelConfig::minExp);
    fromZero(all.CarLevels, &CarLevelConfig::minExp);
    fromZero(all.League, &LeagueConfig::ratingMin);
    fromZero(all.CarTechLevels, &CarTechLevelsConfig::cogMin);
    fromZero(all.CarTuningRewards, &CarTuningRewardsConfig::tuningPointsMin);
    fromZero(all.CarRacingRewards, &CarRacingRewardsConfig::racingPointsMin);
    for (size_t i = 0; i < all.Levels.size(); ++i) EXPECT_EQ(all.Levels[i]->index, static_cast<int>(i) + 1);
    for (size_t i = 0; i < all.League.size(); ++i) EXPECT_EQ(all.League[i]->index, static_cast<int>(i));
    for (size_t i = 0; i < all.Quests.size(); ++i)
        EXPECT_EQ(all.Quests[i]->id, all.Quests[0]->id + static_cast<int>(i));

    for (auto& car : all.Cars) {
        size_t stars = car->starsMax;
        EXPECT_TRUE(car->blueprintsPerStar.size() == stars && car->skillsMultPerStar.size() == stars) << car->id;
        EXPECT_TRUE(car->costOfStar.size() == stars - 1 && car->xpPerStar.size() == stars - 1) << car->id;
        for (auto* range :
             {&car->mass, &car->traction, &car->gearbox, &car->control, &car->nitroGeneration, &car->collision})
            EXPECT_EQ(range->size(), 2u) << car->id;
        for (auto* range : {&car->enginePower, &car->nitroPower, &car->maxSpeed, &car->nitroTimeMax})
            EXPECT_TRUE(range->size() == 2 && (*range)[0] < (*range)[1]) << car->id;
        for (const char* skill : {"skill_power", "skill_nitro", "skill_grip", "skill_gearbox", "skill_weight"})
            EXPECT_EQ(car->GetSkillInfo(skill).size(), 4u) << car->id;
        EXPECT_GT(car->GetWheelInfo().wheelSize, 0) << car->id;
    }
    for (auto& stance : all.Stance)
        for (float centimetres : {stance->clearance, stance->wheelOffsetF, stance->wheelOffsetR})
            EXPECT_TRUE(centimetres == 0 || (std::abs(centimetres) >= 1 && std::abs(centimetres) <= 10))
                << stance->modelId << " " << stance->id << ": " << centimetres;
    for (auto& resource : all.Resources)  // widgets draw all of them, prices only the last
        EXPECT_FALSE(resource->image.empty() || resource->imageBackground.empty() || resource->imageType.empty())
            << resource->id;
    for (auto& league : all.League) EXPECT_TRUE(league->carXPwin == 1 && league->useXpWin == 1) << "a race brings 1";
    for (auto& tier : all.CarTechLevels) EXPECT_EQ(tier->racingPointsPerWin, 1);
    for (auto& run : all.Donuts)  // a hand can't follow a quicker green range
        EXPECT_TRUE(run->sectorSpeed > 0 && run->sectorSpeed <= 3) << run->id;
    for (auto& card : all.CarUpgradeCards) {
        size_t steps = card->cardsPerLevel.size();
        EXPECT_TRUE(card->pricePerLevel.size() == steps && card->xpPerLevel.size() == steps) << card->id;
        EXPECT_EQ(card->multPerLevel.size(), steps + 1) << card->id;
    }
    for (auto& league : all.League)
        for (const char* kind :
             {"silver", "gold", "crown", "magic", "giant", "market1", "market2", "market3", "daily"}) {
            auto id = "crate_" + std::string(kind) + "_" + std::to_string(league->index);
            EXPECT_TRUE(First(all.LeagueCrates, [&](auto& crate) { return crate.id == id; })) << id;
        }
}

// A figure with a digit too few or too many falls behind its neighbours.
TEST(ShippedConfiguration, WhatIsDearerOrHigherGivesNoLess) {
    const Configurations& all = Shipped();
    std::map<std::string, std::vector<int>> rows;
    auto add = [&](const std::string& what, const std::string& amount) {
        ResourceItem item = ConfigurationsUtils::ParseResource(amount);
        rows[what + " in " + item.Id].push_back(item.Amount);
    };
    for (auto& item : all.Bank)
        if (item->id.starts_with("bankitem_gold_")) add("packs", item->mainPrize);
    for (auto& league : all.League) rows["a win's silver"].push_back(league->silverWin);
    for (auto& crate : all.LeagueCrates) {
        rows["silver of crates " + crate->type].push_back(crate->money);
        rows["seconds of crates " + crate->type].push_back(crate->timeToUnlock);
    }
    for (auto& car : all.Cars)
        for (auto& price : car->costOfStar) add("stars of " + car->id, price);
    for (auto& card : all.CarUpgradeCards)
        for (auto& price : card->pricePerLevel) add("levels of " + card->id, price);
    for (auto& [what, row] : rows)
        EXPECT_TRUE(std::ranges::is_sorted(row)) << what << " " << testing::PrintToString(row);
}

// A crate whose guaranteed cards exceed its steps or its pool can't be filled.
TEST(ShippedConfiguration, CratesCanGiveWhatTheyGuarantee) {
    const Configurations& all = Shipped();
    for (auto& crate : all.LeagueCrates) {
        int cards = 0;
        for (const std::string& entry : crate->cardsGuaranty) {
            size_t minus = entry.find('-');
            std::string rarity = entry.substr(0, minus);
            cards += ParseInt(entry.substr(minus + 1));
            bool found = false;
            for (const std::string& part : crate->partsPool) found |= all.Resources_dic.at(part)->rarity == rarity;
            EXPECT_TRUE(found) << crate->id << " " << entry;
        }
        EXPECT_LE(cards, crate->cardsTotalAmount) << crate->id;
        EXPECT_LT(crate->cardsGuaranty.Count(), crate->maxSlots) << crate->id;
    }
}

TEST(ShippedConfiguration, CratesHoldEveryCardAndEveryCar) {
    const Configurations& all = Shipped();
    auto cards = Ids(all.CarUpgradeCards, &CarUpgradeCardsConfig::id);
    std::set<std::string> held;
    for (auto& crate : all.LeagueCrates)
        for (auto* pool : {&crate->partsPool, &crate->blueprintsPool}) held.insert(pool->begin(), pool->end());
    for (auto& resource : all.Resources) {
        if (resource->type != "ucard" && resource->type != "blueprint") continue;
        EXPECT_TRUE(held.contains(resource->id)) << resource->id << " is in no list of Crates.json";
        EXPECT_TRUE(resource->type != "ucard" || cards.contains(resource->id))
            << resource->id << " does nothing: it has no row in \"CarUpgradeCards\"";
    }
}

// A server or the game's own copy may be from before a field told it.
TEST(ShippedConfiguration, CratesForAllLeaguesAreKnownInOlderOnesToo) {
    Configurations older;
    for (auto& league : Shipped().League) older.League.push_back(league);
    for (auto& crate : Shipped().LeagueCrates) {
        older.LeagueCrates.push_back(LeagueCratesConfig::Copy(*crate));
        older.LeagueCrates.back()->isForAllLeagues = false;
    }
    Configurations::Optimize(older);
    std::set<std::string> types;
    for (int i = 0; i < older.LeagueCrates.Count(); ++i) {
        const LeagueCratesConfig& crate = *Shipped().LeagueCrates[i];
        EXPECT_EQ(older.LeagueCrates[i]->isForAllLeagues, crate.isForAllLeagues) << crate.id;
        if (crate.isForAllLeagues) types.insert(crate.type);
    }
    EXPECT_THAT(types, testing::ElementsAre("cards", "questPrize", "tournament", "tutorial"));
}

// The lists of cars say from which league on a car is found.
TEST(ShippedConfiguration, CratesOfALeagueHoldNoCarOfAHigherOne) {
    const Configurations& all = Shipped();
    for (auto& crate : all.LeagueCrates)
        for (const std::string& blueprint : crate->blueprintsPool) {
            auto car = First(all.Cars, [&](auto& car) { return car.blueprintId == blueprint; });
            EXPECT_TRUE(car->leagueLock <= crate->leagueIndex || crate->isForAllLeagues) << crate->id << car->id;
        }
}

TEST(ShippedConfiguration, ANewcomersFirstEveningLeadsSomewhere) {
    const Configurations& all = Shipped();
    int silver = 0;
    for (auto& start : all.ResourcesDefault)
        if (start->id == "silver") silver = start->amount;
    auto card = First(all.CarUpgradeCards, [](auto& card) { return card.rarity == "common"; });
    int price = ConfigurationsUtils::ParseResource(card->pricePerLevel[0]).Amount;
    EXPECT_LE(price, silver + 3 * all.League[0]->silverWin);  // the first upgrade
    int wholeCar = ConfigurationsUtils::ParseResource(all.Resources_dic.at("card_blueprint_common")->price).Amount;
    EXPECT_GT(wholeCar, silver + 20 * all.League[0]->silverWin);  // a second car isn't for the first evening
    int wins = 0;
    for (int points = 0; points < all.League[2]->ratingMin; ++wins)
        points += all.League[points < 100 ? 0 : 1]->ratingWin;
    EXPECT_THAT(wins, testing::AllOf(testing::Ge(8), testing::Le(25)));  // two leagues up
}

TEST(ShippedConfiguration, PreparedCarsAndVinylPacksNameWhatExists) {
    const Configurations& all = Shipped();
    auto vinyls = Ids(all.Vinyls, &VinylConfig::id), paints = Ids(all.Paints, &PaintConfig::id);
    auto parts = Ids(all.ExternalParts, &ExternalPartConfig::id);
    auto read = [](const std::string& name) {
        const auto* file = Resources::Find(ResourceKind::Data, name);
        EXPECT_TRUE(file) << name;
        return file ? Resources::Read(*file) : "null";
    };
    auto check = [&](const List<Ptr<VinylItem>>& items, const std::string& place) {
        for (auto& item : items) EXPECT_TRUE(vinyls.contains(item->Id) && paints.contains(item->ColorId)) << place;
    };
    auto checkCar = [&](const std::string& name) {
        auto car = ReadJsonFile<CarData>(name);
        EXPECT_TRUE(all.Cars_dic.contains(car.Model)) << name;
        EXPECT_TRUE(
            First(all.Stance, [&](auto& entry) { return entry.modelId == car.Model && entry.id == car.StanceId; }))
            << name << ": " << car.Model << " has no stance \"" << car.StanceId << "\"";
        EXPECT_TRUE(car.ExternalParts.size() == 15 && car.Materials.size() == 6) << name;
        for (auto& part : car.ExternalParts) EXPECT_TRUE(part->PartId.empty() || parts.contains(part->PartId)) << name;
        for (auto& material : car.Materials)
            for (auto& paint : material->Paints) EXPECT_TRUE(paints.contains(paint)) << name << ": " << paint;
        check(car.Vinyls, name);
        ExpectKnownKeys(name, read(name), ToJson(car));
    };
    for (auto& bot : all.Bots) checkCar("Configs/Bots/" + bot->filename);
    for (auto& car : all.Cars) {
        const std::string skin = "Configs/CarsUnclaimedSkins/" + car->unclaimedSkin;
        checkCar(skin);
        auto paint = CarBuilding::GetDefaultMaterialData(*car, MaterialType::body);
        EXPECT_TRUE(ReadJsonFile<CarData>(skin).Materials[0]->Equals(*paint)) << car->id << " comes in another colour";
        EXPECT_TRUE(First(all.CarUpgradeCardsCombo, [&](auto& combo) { return combo.model == car->id; }))
            << car->id << " is not in \"CarUpgradeCardsCombo\"";
    }
    for (const std::string& pack : ConfigurationsExtensions::GetConstantIds("tutorial_vinyls_packs"))
        check(FromJson<List<Ptr<VinylItem>>>(read("Configs/Vinyls/" + pack)), pack);
    for (const std::string& wheel : ConfigurationsExtensions::GetConstantIds("tutorial_wheels")) {
        List<std::string> words = Split(wheel, '-');
        EXPECT_TRUE(words.size() == 5 && parts.contains(words[0]) && paints.contains(words[1]) &&
                    paints.contains(words[2]));
    }
    for (const std::string& paint : ConfigurationsExtensions::GetConstantIds("tutorial_body_colors"))
        EXPECT_TRUE(paints.contains(paint)) << paint;
}

TEST(ShippedConfiguration, SettingsOfCamerasAndSoundsHaveNoUnknownKeys) {
    for (const char* path : {"Cameras/Benchmark", "Cameras/Claim", "Cameras/HubFlight"})
        ExpectKnownKeys<CameraPathDataAsset>(path);
    ExpectKnownKeys<PathDataAsset>("Cameras/HubDrive");
    ExpectKnownKeys<CutsceneMenuAutoraceConfigAsset>("Cameras/Autorace");
    ExpectKnownKeys<CarCutsceneMenuGarageConfigAsset>("Cameras/CarChanged");
    ExpectKnownKeys<DonutsCutsceneConfig>("Cameras/DonutsEight");
    ExpectKnownKeys<GarageCameraConfigAsset>("Cameras/Garage");
    ExpectKnownKeys<RaceCameraConfigAsset>("Cameras/RaceCamera");
    ExpectKnownKeys<PrerenderSpawnerDataAsset>("Cameras/RaceIntro");
    ExpectKnownKeys<CarLightsDataAsset>("Configs/Lights/CarLightsData");
    ExpectKnownKeys<CarEngineSoundsAsset>("Configs/EngineSounds");
}
