#pragma once

#include <functional>

#include "game/economy/CrateInfoContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class LeagueMarketCrateInfoContext : public CrateInfoContext {
public:
    Property<bool> CanBuy, CanPay, IsFree, IsFreeDue;
    Property<std::string> ButtonFreeText;
    Property<std::string> Hint;  // how to come by it, where it is not sold
    Property<int> OpeningCost;   // gold
    TYPE_OF(LeagueMarketCrateInfoContext, CrateInfoContext)
};

// What is in a crate. The market sells it here, or opens the free one of the day.
class LeagueMarketCrateInfoController : public DialogController {
public:
    void Initialize(const std::string& type, const std::string& marketType,
                    bool showButtons);  // of the player's league
    void Initialize(const Ptr<LeagueCratesConfig>& config, bool showButtons, std::function<std::string()> hint = {});
    void OnClickOpenFree();
    void OnClickOpenForGold();
    TYPE_OF(LeagueMarketCrateInfoController, DialogController)

private:
    void UpdateLeague();
    void UpdateTexts();
    Ptr<LeagueMarketCrateInfoContext> context;
    Ptr<LeagueCratesConfig> crate;
    bool isOfOwnLeague = false;
    std::function<std::string()> hint;  // asked every second: it tells times
    std::string marketType;             // the section of the market that it was opened from
};

}  // namespace Game
