#include "game/rules/ConfigurationsExtensions.h"

#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/core/TextTools.h"
#include "engine/core/ValueTypes.h"
#include "game/data/GlobalData.h"
#include "game/frame/ColorUtils.h"
#include "game/frame/Extensions.h"

namespace Game::ConfigurationsExtensions {

static const Configurations& Current() { return *GlobalData::Configurations; }

template <class T>
static Ptr<T> ById(const List<Ptr<T>>& entries, const std::string& id) {
    return First(entries, [&](const T& entry) { return entry.id == id; });
}

std::string GetConstantConfiguration(const std::string& key) { return Current().Constant(key); }
int GetConstantInt(const std::string& key) { return Current().ConstantInt(key); }
int GetConstantInt(const std::string& key, int absent) {
    return Extensions::Find(Current().Constants_dic, key).empty() ? absent : GetConstantInt(key);
}

float GetConstantFloat(const std::string& key) { return ParseFloatOr(GetConstantConfiguration(key), 0); }

List<std::string> GetConstantArray(const std::string& key) {
    std::string value = GetConstantConfiguration(key);
    return Split(Trim(value), ',');
}

List<std::string> GetConstantIds(const std::string& key) {
    std::string value = GetConstantConfiguration(key);
    std::erase(value, ' ');
    return Split(value, ',');
}

List<float> GetConstantArrayFloat(const std::string& key) {
    List<float> numbers;
    for (const std::string& piece : GetConstantArray(key)) numbers.push_back(ParseFloatOr(piece, 0));
    return numbers;
}

Ptr<CarConfig> GetStockConfiguration(const CarData& car) { return Extensions::Find(Current().Cars_dic, car.Model); }

Ptr<CarClassConfig> GetClassConfiguration(const CarConfig& car) { return ById(Current().CarClasses, car.carClass); }

Ptr<CarClassConfig> GetClassConfiguration(const CarData& car) {
    Ptr<CarConfig> stock = GetStockConfiguration(car);
    return stock ? GetClassConfiguration(*stock) : nullptr;
}

Ptr<BotConfig> GetBotConfiguration(const CarData& car) { return GetBot(car.Id); }

Ptr<ExternalPartConfig> GetConfiguration(const ExternalPartData& part) {
    return ById(Current().ExternalParts, part.PartId);
}

Ptr<ResourceConfig> GetConfiguration(const ResourceItem& item) {
    return Extensions::Find(Current().Resources_dic, item.Id);
}

Ptr<VinylConfig> GetConfiguration(const VinylItem& vinyl) { return ById(Current().Vinyls, vinyl.Id); }

Ptr<CarConfig> GetCarOfBlueprint(const std::string& id) {
    return First(Current().Cars, [&](auto& car) { return car.blueprintId == id; });
}
Ptr<LeagueCratesConfig> GetCrate(const std::string& id) { return ById(Current().LeagueCrates, id); }
Ptr<BankConfig> GetBankItem(const std::string& id) { return ById(Current().Bank, id); }
Ptr<BoosterConfig> GetBooster(const std::string& id) { return ById(Current().Boosters, id); }
Ptr<ResourceRechargeConfig> GetRecharge(const std::string& resource) {
    return First(Current().ResourcesRecharge, [&](auto& recharge) { return recharge.resource == resource; });
}
Ptr<BotConfig> GetBot(const std::string& id) { return ById(Current().Bots, id); }
Ptr<PaintConfig> GetPaint(const std::string& id) { return ById(Current().Paints, id); }
Ptr<StanceConfig> GetStance(const std::string& model, const std::string& id) {
    return First(Current().Stance, [&](auto& stance) { return stance.modelId == model && stance.id == id; });
}
Ptr<CarUpgradeCardsConfig> GetCard(const std::string& type, const std::string& brand, const std::string& rarity) {
    return First(Current().CarUpgradeCards,
                 [&](auto& card) { return card.type == type && card.brand == brand && card.rarity == rarity; });
}
Ptr<QuestsConfig> GetQuest(int id) {
    return First(Current().Quests, [=](auto& quest) { return quest.id == id; });
}
Ptr<BrandsConfig> GetBrand(const std::string& id) { return ById(Current().Brands, id); }
Ptr<CarUpgradeComboConfig> GetComboConfig(const std::string& model, int stars) {
    return First(Current().CarUpgradeCardsCombo,
                 [&](auto& combo) { return combo.model == model && combo.stars == stars; });
}
Ptr<RaceModeConfig> GetRaceMode(const std::string& kind) {
    return First(Current().RaceModes, [&](auto& mode) { return mode.id == kind; });
}

List<std::string> GetDriverAvatars() {
    List<std::string> names;
    for (auto& avatar : Current().Avatars)
        if (avatar->group == AvatarConfig::AVATAR_GROUP) names.push_back(avatar->name);
    return names;
}
Ptr<CarConfig> GetFirstCarConfig(const List<Ptr<CarConfig>>& cars) { return cars.front(); }

Color GetStageColor(int id) {
    return ColorUtils::HexToColorRGBA(GetConstantArray("carStageColor")[static_cast<size_t>(id - 1)]);
}
Color ToColor(const PaintConfig& paint) { return ParseColor("#" + paint.color); }
Color GetColor(const PaintConfig& paint) { return ToColor(paint); }
Color GetSpecColor(const PaintConfig& paint) { return ParseColor("#" + paint.specColor); }

List<PaintType> GetAllBodyPaintTypes(const PaintConfig& paint) {
    List<PaintType> types;
    if (paint.type_metall) types.push_back(PaintType::Metallic);
    if (paint.type_mat) types.push_back(PaintType::Matted);
    if (paint.type_chrome) types.push_back(PaintType::Chrome);
    return types;
}

std::string GetAmount(int amount) {
    constexpr int Long = 100'000;  // before, gaps would only take room
    std::string text = Format(amount < Long ? "{0}" : "{0:N0}", amount);
    for (size_t at; (at = text.find(',')) != text.npos;) text.replace(at, 1, "\u00A0");  // no line ends there
    return text;
}

std::string GetColorAmount(const ResourceConfig& resource, const std::string& amount) {
    return "<color=#" + resource.fontColor + ">" + amount + "</color>";
}
std::string GetColorAmount(const ResourceConfig& resource, int amount) {
    return GetColorAmount(resource, GetAmount(amount));
}

Ptr<PlayerLevelConfig> GetLevelCurrent(ProfileData& profile) {
    return GetConfiguration(Current().Levels, profile.GetResource(ResourceIdConstants::EXPERIENCE));
}
Ptr<PlayerLevelConfig> GetLevelCurrent(const UserData& user) { return GetLevelCurrent(*user.UserProfileData); }
Ptr<PlayerLevelConfig> GetLevelCurrent(const UserData&, int experience) {
    return GetConfiguration(Current().Levels, experience);
}

Ptr<CarLevelConfig> GetLevelCurrent(const CarData& car) {
    return GetConfiguration(Current().CarLevels, car.FinishCount);
}

Ptr<CarLevelConfig> GetLevelMax(const CarData&) {
    int index = GetLevelCurrent(User())->index;
    Ptr<CarLevelConfig> level = First(Current().CarLevels, [&](auto& entry) { return entry.index == index; });
    return level ? level : Current().CarLevels.back();
}

Ptr<CarLevelConfig> GetLevelNext(const CarData& car) {
    Ptr<CarLevelConfig> next = GetNextConfiguration(Current().CarLevels, car.FinishCount);
    Ptr<CarLevelConfig> highest = GetLevelMax(car);
    return highest->index < next->index ? highest : next;
}

}  // namespace Game::ConfigurationsExtensions
