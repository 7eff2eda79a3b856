#include "game/rules/CarBuilding.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/files/Resources.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/data/SerializeExtensions.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::CarBuilding {

namespace {

Ptr<StanceConfig> FindStance(const std::string& model, const std::string& id) {
    auto stance = ConfigurationsExtensions::GetStance(model, id);
    if (stance) return stance;
    stance = New<StanceConfig>();
    stance->id = StanceConfig::DEFAULT_ID;
    stance->modelId = model;
    stance->tyre = "tyre_000";
    stance->wheelAngleF = stance->wheelWidthF = stance->wheelWidthR = 1;
    stance->wheelAngleR = 1.5f;
    return stance;
}

void AddParts(CarData& car, const CarWheelInfo& wheel, const StanceConfig& stance) {
    using namespace ExternalPartDataExtensions;
    for (const EnumValue& entry : EnumNames<ExternalPartType>::List()) {
        auto type = static_cast<ExternalPartType>(entry.value);
        if (type == ExternalPartType::undefined || type == ExternalPartType::all) continue;
        auto part = New<ExternalPartData>("", type);
        if (type == ExternalPartType::glass)
            SetAdditionalParameter(*part, ExternalPartAddParamType::alpha,
                                   ConfigurationsExtensions::GetConstantFloat("glassAlphaDefault"));
        if (type == ExternalPartType::tyre) part->PartId = stance.tyre;
        if (type == ExternalPartType::disk) {
            part->PartId = wheel.diskId;
            SetAdditionalParameter(*part, ExternalPartAddParamType::rimSize, wheel.wheelSize);
        }
        car.ExternalParts.push_back(part);
    }
}

// A look that an artist prepared; none when there is no such file.
Ptr<CarData> ReadLook(const char* uri, const std::string& name) {
    std::string path = uri;
    path.replace(path.find("{0}"), 3, name);
    const auto* file = Resources::Find(ResourceKind::Data, path);
    return file ? SerializeExtensions::Deserialize<CarData>(Resources::Read(*file)) : nullptr;
}

}  // namespace

Ptr<CarData> ToCarData(const CarConfig& config) {
    using namespace CarSkillIdConstants;
    auto car = New<CarData>();
    car->Model = config.id;
    car->Stars = config.starsDefault;
    car->Materials = GetAllDefaultMaterialData(config);
    CarWheelInfo wheel = config.GetWheelInfo();
    Ptr<StanceConfig> stance = FindStance(config.id, wheel.stanceId);
    car->StanceId = stance->id;
    AddParts(*car, wheel, *stance);
    for (const char* id : {POWER, NITRO, GRIP, GEARBOX_TIME, WEIGHT})
        car->Skills.push_back(New<CarSkillItem>(CarSkillItem{.Id = id}));
    return car;
}

Ptr<CarData> ToCarData(const BotConfig& bot) {
    Ptr<CarData> look = ReadLook(Config::BOTS_VIZUAL_CONFIG_URI, bot.filename);
    if (!look) throw ResourceError("the rival \"" + bot.id + "\" has no car \"" + bot.filename + "\"");
    Ptr<CarData> car = ToCarData(*GlobalData::Configurations->Cars_dic.at(look->Model));
    car->Id = bot.id;
    car->Nickname = bot.name;
    CarDataExtensions::FixNickname(*car);
    CarDataExtensions::CopyVisuals(*car, *look);
    return car;
}

Ptr<CarData> ToShowcaseCarData(const CarConfig& config) {
    Ptr<CarData> car = ToCarData(config);
    Ptr<CarData> look;
    if (!config.unclaimedSkin.empty()) look = ReadLook(Config::UNCLAIMED_SKINS_URI, config.unclaimedSkin);
    if (look) CarDataExtensions::CopyVisuals(*car, *look);
    return car;
}

List<Ptr<MaterialData>> GetAllDefaultMaterialData(const CarConfig& config) {
    using enum PaintType;
    List<Ptr<MaterialData>> materials;
    auto add = [&](MaterialType type, PaintType finish, const char* paint) {
        materials.push_back(New<MaterialData>(type, finish, List<std::string>{paint}));
        return materials.back();
    };
    add(MaterialType::body, Metallic, "White");
    add(MaterialType::decor, Chrome, "White");
    add(MaterialType::interior, Undefined, "White");
    add(MaterialType::glass, Undefined, "Grey500");
    add(MaterialType::brakes, Undefined, "White");
    Ptr<MaterialData> rim = add(MaterialType::rim, Undefined, "");

    for (const std::string& text : config.paints) {
        auto words = Match(text, "A:N(A)");  // material, paint, finish
        if (!words) words = Match(text, "A:N");
        if (!words) continue;
        auto material = First(materials, [&](auto& entry) { return EnumToText(entry.Type) == (*words)[0]; });
        if (!material) continue;
        if (!(*words)[1].empty()) material->Paints = {(*words)[1]};
        if (words->size() > 2 && !(*words)[2].empty()) material->PaintType = EnumFromText<PaintType>((*words)[2]);
    }
    CarWheelInfo wheel = config.GetWheelInfo();
    rim->Paints = {wheel.innerColor, wheel.spokeColor};
    return materials;
}

Ptr<MaterialData> GetDefaultMaterialData(const CarConfig& config, MaterialType type) {
    return First(GetAllDefaultMaterialData(config), [&](auto& material) { return material.Type == type; });
}

std::array<float, 7> GearsAsArray(const CarConfig& config) {
    return {config.gear1, config.gear2, config.gear3, config.gear4, config.gear5, config.gear6, config.gear7};
}

std::string BodyPaint(const CarData& car) {
    auto body = First(car.Materials, [](auto& material) { return material.Type == MaterialType::body; });
    return body && !body->Paints.empty() ? body->Paints.front() : "";
}

void ClearRivalsTempData(UserData& data, Ptr<CarData> playerCar) {
    if (!playerCar) playerCar = UserProfileExtensions::GetActiveCar(data);
    std::string paint = BodyPaint(*playerCar);
    data.rivalCarColors = {paint};
    data.rivalWheelColors.clear();
    Log::Info("Player Car: " + playerCar->Model + " || Body: " + paint);
}

}  // namespace Game::CarBuilding
