#pragma once

#include <string>

#include "engine/core/Math.h"
#include "game/data/ConfigStyling.h"
#include "game/data/ProfileEconomy.h"
#include "game/data/ResourceItem.h"

// Prizes, prices and loot are short texts in the configuration ("resource texts"). Blanks don't count.
//   silver:100, silver(100)   that resource and amount; a bare "silver" is one
//   card(5)                   every resource of the kind "card", 5 of each
//   card(5)(rare), card(rare) every rare one of the kind
// A text that names nothing shows an error and the caller goes on with what there is.
namespace Game::ConfigurationsUtils {

// The first item that the text names. With a list, all of them are appended to it, and its first element returned.
ResourceItem ParseResource(const std::string& text, List<ResourceItem>* allResults = nullptr);
List<ResourceItem> ParseResources(const List<std::string>& texts);

// "gold:10", discount in percent. Halves round to the even number.
List<ResourceItem> ParsePrice(const List<std::string>& prices, int discount);

// "ucard(1)(rare):gold(50)" or "ucard_17(1):silver(500)": what is offered, and its price.
MarketItem ParseMarketItem(const std::string& text);

// Picked by the chances of the resources. Without any prize it is 100 silver.
ResourceItem GetRandomPrize(const List<ResourceItem>& prizes);
ResourceItem GetRandomPrize(const List<std::string>& texts);

Color GetColorByPaintId(const std::string& paintId);                        // magenta when there is none
List<Ptr<PaintConfig>> GetPaintConfigs(const List<std::string>& paintIds);  // a magenta "noname" for a missing one

}  // namespace Game::ConfigurationsUtils
