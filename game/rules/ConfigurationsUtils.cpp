#include "game/rules/ConfigurationsUtils.h"

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/Colors.h"
#include "game/frame/Console.h"
#include "game/frame/DataErrors.h"
#include "game/frame/Extensions.h"
#include "game/frame/MathUtils.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game::ConfigurationsUtils {

namespace {

std::string WithoutSpaces(std::string text) {
    std::erase(text, ' ');
    return text;
}

using Resources = List<Ptr<ResourceConfig>>;

Resources OfKind(const std::string& type, const std::string* rarity) {
    return Where(GlobalData::Configurations->Resources,
                 [&](auto& resource) { return resource.type == type && (!rarity || resource.rarity == *rarity); });
}

ResourceItem FirstOf(const List<ResourceItem>* all) { return all && !all->empty() ? all->front() : ResourceItem(); }

ResourceItem Take(ResourceItem item, List<ResourceItem>* all) {
    if (!all) return item;
    all->push_back(std::move(item));
    return all->front();
}

ResourceItem Take(const Resources& found, int amount, const std::string& parameter, List<ResourceItem>* all) {
    if (found.empty()) ShowDataError("error_config_not_found", parameter);
    for (const auto& resource : found) {
        ResourceItem first = Take(ResourceItem(resource->id, amount), all);
        if (!all) return first;
    }
    return FirstOf(all);
}

bool IsResource(const std::string& id) { return GlobalData::Configurations->Resources_dic.contains(id); }

}  // namespace

ResourceItem ParseResource(const std::string& spaced, List<ResourceItem>* allResults) {
    std::string text = WithoutSpaces(spaced);
    if (auto words = Match(text, "A(9)(A)"))  // kind, amount, rarity
        return Take(OfKind((*words)[0], &(*words)[2]), ParseInt((*words)[1]), text, allResults);
    if (auto words = Match(text, "N(9)")) {  // id or kind, amount
        const std::string& word = (*words)[0];
        int amount = ParseInt((*words)[1]);
        if (IsResource(word)) return Take({word, amount}, allResults);
        return Take(OfKind(word, nullptr), amount, "resources " + word, allResults);
    }
    if (auto words = Match(text, "N(A)"))  // kind, rarity
        return Take(OfKind((*words)[0], &(*words)[1]), 1, text, allResults);
    if (auto words = Match(text, "N:9")) {  // id, amount
        const std::string& id = (*words)[0];
        if (IsResource(id)) return Take({id, ParseInt((*words)[1])}, allResults);
        ShowDataError("error_config_not_found", "resource " + id);
        return FirstOf(allResults);
    }
    if (IsResource(text)) return Take({text, 1}, allResults);
    ShowDataError("Invalid prize description: " + text);
    return allResults ? FirstOf(allResults) : ResourceItem(ResourceIdConstants::SILVER, 0);
}

List<ResourceItem> ParseResources(const List<std::string>& texts) {
    List<ResourceItem> items;
    for (const std::string& text : texts)
        if (!text.empty()) ParseResource(text, &items);
    return items;
}

List<ResourceItem> ParsePrice(const List<std::string>& prices, int discount) {
    List<ResourceItem> items;
    for (const std::string& price : prices) {
        if (price.empty()) continue;
        size_t colon = price.find(':');
        int amount = colon == price.npos ? 1 : ParseInt(std::string_view(price).substr(colon + 1));
        items.emplace_back(price.substr(0, colon), RoundToInt(static_cast<float>(100 - discount) * amount * 0.01f));
    }
    return items;
}

MarketItem ParseMarketItem(const std::string& spaced) {
    MarketItem item;
    std::string text = WithoutSpaces(spaced);
    auto words = Match(text, "A(9)(A):A(9)");  // kind, amount, rarity, currency, price
    if (words) {
        Resources found = OfKind((*words)[0], &(*words)[2]);
        if (found.empty()) {
            Console::Error("[ParseMarketItem] error no valid resources for config: " + text);
            item.ResourceId = ResourceIdConstants::SILVER;
            return item;
        }
        item.ResourceId = Extensions::GetRandom(found)->id;
        words->erase(words->begin() + 2);
    } else if ((words = Match(text, "N(9):A(9)")))  // id, amount, currency, price
        item.ResourceId = (*words)[0];
    else
        return item;
    item.ResourceAmount = ParseInt((*words)[1]);
    item.PriceId = (*words)[2];
    item.PriceAmount = ParseInt((*words)[3]);
    return item;
}

ResourceItem GetRandomPrize(const List<ResourceItem>& prizes) {
    if (prizes.empty()) return {ResourceIdConstants::SILVER, 100};
    List<int> weights;
    for (const ResourceItem& prize : prizes) {
        Ptr<ResourceConfig> resource = ConfigurationsExtensions::GetConfiguration(prize);
        if (!resource) ShowDataError("error_config_not_found", "resource " + prize.Id);
        weights.push_back(resource ? resource->chance : 0);
    }
    return prizes[MathUtils::GetIndexByChance(weights)];
}

ResourceItem GetRandomPrize(const List<std::string>& texts) {
    List<ResourceItem> prizes = ParseResources(texts);
    if (prizes.empty()) {
        std::string all;
        for (const std::string& text : texts) all += (all.empty() ? "" : ",") + text;
        Console::Error("[GetRandomPrize] resulted in 0 prizes for str: " + all);
    }
    return prizes.size() == 1 ? prizes[0] : GetRandomPrize(prizes);
}

Color GetColorByPaintId(const std::string& paintId) {
    if (Ptr<PaintConfig> paint = ConfigurationsExtensions::GetPaint(paintId))
        return ConfigurationsExtensions::ToColor(*paint);
    ShowDataError("error_config_not_found", "color " + paintId);
    return Colors::magenta;
}

List<Ptr<PaintConfig>> GetPaintConfigs(const List<std::string>& paintIds) {
    List<Ptr<PaintConfig>> paints;
    for (const std::string& id : paintIds) {
        Ptr<PaintConfig> paint = ConfigurationsExtensions::GetPaint(id);
        if (!paint) {
            paint = New<PaintConfig>();
            paint->id = "noname";
            paint->color = paint->specColor = "FF00FF";
        }
        paints.push_back(paint);
    }
    return paints;
}

}  // namespace Game::ConfigurationsUtils
