#include "game/rules/PlacePrizes.h"

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/Purse.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

void PayPlacePrizes(const List<ResourceItem>& prizes, const std::function<void()>& mark) {
    List<ResourceItem> plain;
    List<Goods> crates;
    for (const ResourceItem& prize : prizes) {
        auto config = ConfigurationsExtensions::GetConfiguration(prize);
        if (!config)
            Console::Warning("Not found resource id: " + prize.Id + " in Config");
        else if (config->type == ResourceTypeConstants::CRATE)
            crates.push_back(FindPrize(prize.Id, *LeagueUtils::GetCurrentLeague()));
        else
            plain.push_back(prize);
    }
    Purse::Pay({}, [&] {
        mark();
        UserProfileExtensions::AddResources(User(), plain);
    });
    for (Goods& crate : crates)
        if (crate) crate.Give();
}

}  // namespace Game
