#include "game/rules/CarUtils.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::CarUtils {

using Extensions::GetRandom;

namespace {

struct WheelColors {  // by WheelsColorType
    const char *first, *second;
    PaintType decor;
};
constexpr WheelColors Wheels[] = {{"Grey200", "Grey200", PaintType::Chrome},
                                  {"Grey1200", "Grey1200", PaintType::Matted},
                                  {"Grey200", "Grey1200", PaintType::Chrome},
                                  {"Grey1200", "Grey200", PaintType::Chrome}};

// From a random one on, the first that no rival has yet; the random one itself when all are taken.
template <class T>
T PickUnused(const List<T>& choices, List<T>* used) {
    int count = choices.Count(), start = Random::Range(0, count);
    for (int i = 0; used && i < count; ++i) {
        const T& choice = choices[(start + i) % count];
        if (std::ranges::count(*used, choice)) continue;
        used->push_back(choice);
        return choice;
    }
    return choices[start];
}

MaterialData& Material(CarData& car, MaterialType type) {
    return *First(car.Materials, [&](auto& material) { return material.Type == type; });
}
ExternalPartData& Part(CarData& car, ExternalPartType type) {
    return *First(car.ExternalParts, [&](auto& part) { return part.PartType == type; });
}

void RandomizeStance(CarData& car) {
    auto stances = Where(GlobalData::Configurations->Stance, [&](auto& stance) { return stance.modelId == car.Model; });
    if (stances.empty()) return;
    Ptr<StanceConfig> stance = stances[Random::Range(0, stances.Count())];
    car.StanceId = stance->id;
    Part(car, ExternalPartType::tyre).PartId = stance->tyre;
}

void RandomizeRimSize(CarData& car) {
    ExternalPartDataExtensions::SetAdditionalParameter(Part(car, ExternalPartType::disk),
                                                       ExternalPartAddParamType::rimSize,
                                                       static_cast<float>(Random::Range(0, 5)) / 4);
}

}  // namespace

Ptr<CarData> GenerateCar(const CarConfig& carConfig) {
    Ptr<CarData> car = CarBuilding::ToCarData(carConfig);
    car->IsActive = true;
    RandomizeCarView(*car, carConfig);
    return car;
}
Ptr<CarData> GenerateCar(const std::string& modelId) {
    return GenerateCar(*GlobalData::Configurations->Cars_dic.at(modelId));
}

void RandomizeCarView(CarData& carData, const CarConfig& carConfig) {
    using enum WheelsColorType;
    UserData* user = GlobalData::UserProfile.Get();
    carData.Vinyls.clear();
    std::string body = PickUnused(carConfig.bodyPaints, user ? &user->rivalCarColors : nullptr);
    WheelsColorType wheels =
        PickUnused({WHITE_WHITE, BLACK_BLACK, WHITE_BLACK, BLACK_WHITE}, user ? &user->rivalWheelColors : nullptr);
    if (wheels == WHITE_BLACK) ApplyRandomRim(carData, {"rim_003", "rim_004", "rim_005", "rim_020", "rim_022"});

    const WheelColors& colors = Wheels[static_cast<int>(wheels)];
    Material(carData, MaterialType::decor).PaintType = colors.decor;
    Material(carData, MaterialType::body).PaintType = PaintType::Metallic;
    Material(carData, MaterialType::body).Paints = {body};
    Material(carData, MaterialType::rim).Paints = {colors.first, colors.second};

    RandomizeStance(carData);
    RandomizeRimSize(carData);
    Log::Info("Car: " + carData.Model + " || Body: " + body +
              " || Rim: " + Part(carData, ExternalPartType::disk).PartId + " || Color: " + EnumToText(wheels) +
              " || Disk color: " + colors.second);
}

void ApplyRandomRim(CarData& carData, const List<std::string>& rims) {
    ExternalPartData& disk = Part(carData, ExternalPartType::disk);
    if (!std::ranges::count(rims, disk.PartId)) disk.PartId = GetRandom(rims);
}

static int Blueprints(const std::string& id) { return UserProfileExtensions::GetResource(User(), id); }
static Ptr<CarData> Owned(const CarConfig& config) { return UserProfileExtensions::GetCar(User(), config.id); }

bool GetCanClaimCar(const std::string& idBlueprint) {
    Ptr<CarConfig> config = ConfigurationsExtensions::GetCarOfBlueprint(idBlueprint);
    return config && !Owned(*config) && Blueprints(idBlueprint) >= config->blueprintsPerStar[config->starsDefault - 1];
}

static Ptr<CarConfig> FirstToClaim() {
    return First(GlobalData::Configurations->Cars,
                 [](auto& car) { return car.active > 0 && GetCanClaimCar(car.blueprintId); });
}
bool CanClaimCars() { return static_cast<bool>(FirstToClaim()); }

int GetBlueprintsNeed(const CarConfig& carConfig) {
    Ptr<CarData> car = Owned(carConfig);
    if (!car) return carConfig.blueprintsPerStar[carConfig.starsDefault - 1];
    return car->Stars < carConfig.starsMax ? carConfig.blueprintsPerStar[car->Stars] : 0;
}

bool GetCanStarUpgrade(const std::string& idBlueprint) {
    Ptr<CarConfig> config = ConfigurationsExtensions::GetCarOfBlueprint(idBlueprint);
    Ptr<CarData> car = config ? Owned(*config) : nullptr;
    return car && car->Stars < config->blueprintsPerStar.Count() &&
           Blueprints(idBlueprint) >= config->blueprintsPerStar[car->Stars];
}

bool GetGarageMarker() {
    auto canRise = [](const CarData& car) {
        Ptr<CarConfig> config = ConfigurationsExtensions::GetStockConfiguration(car);
        if (car.IsActive && car.Stars >= config->starsMax) return false;
        return Blueprints(config->blueprintId) >= config->blueprintsPerStar[car.IsActive ? car.Stars : car.Stars - 1];
    };
    return First(User().Cars, canRise) || CanClaimCars();
}

static Task<> Claim(Ptr<CarConfig> car) {
    if (car && Dialogs.ClaimCar) co_await Dialogs.ClaimCar(car->id);
}
Task<> CheckForClaimCars() { return Claim(FirstToClaim()); }
Task<> CheckBlueprintsForClaimCars(List<std::string> idBlueprints) {
    auto found = std::ranges::find_if(idBlueprints, GetCanClaimCar);
    Ptr<CarConfig> car = found == idBlueprints.end() ? nullptr : ConfigurationsExtensions::GetCarOfBlueprint(*found);
    return Claim(car && car->active > 0 ? car : nullptr);
}

bool GetAutoraceResult() {
    List<std::string> chances = ConfigurationsExtensions::GetConstantArray("autorace_chances");
    if (chances.size() < 2) {
        if (chances.empty() || chances[0].empty())
            Log::Warning("[GetAutoraceResult] Constant autorace_chances not found!");
        chances = {"7", "10"};
    }
    int toWin = ParseInt(chances[0]), races = ParseInt(chances[1]);
    auto& results = Profile().SeriesAutoraceResults;
    if (std::ssize(results) >= races) results.clear();
    auto wins = std::ranges::count(results, true), losses = std::ranges::count(results, false);
    bool drawn = Random::Range(0, races + 1) <= toWin;
    bool win = drawn ? wins < toWin : losses >= races - toWin;
    results.push_back(win);
    Log::Info("[GetAutoraceResult] Result: " + std::string(win ? "True" : "False") +
              ". Chance: " + std::to_string(toWin) + "/" + std::to_string(races) + ". Prev values: wins " +
              std::to_string(wins) + " / looses " + std::to_string(losses));
    SaveGame();
    return win;
}

}  // namespace Game::CarUtils
