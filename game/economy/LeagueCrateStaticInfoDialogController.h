#pragma once

#include "game/data/ProfileEconomy.h"
#include "game/economy/CrateInfoContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class LeagueCrateStaticInfoContext : public CrateInfoContext {
public:
    Property<float> Filled;
    Property<std::string> Progress;  // "30/100" cups
    Property<std::string> Price, FullPrice, DiscountCount, Timer;
    Property<bool> IsCurrentLeague, IsDiscount, CanPay;
    Property<bool> CanGoBack, CanGoOn;       // to other leagues
    Property<std::string> ProgressInLeague;  // league points until the shown league
    TYPE_OF(LeagueCrateStaticInfoContext, CrateInfoContext)
};

// About a crate that fills with cups, in the player's league and in those to come. Opens it now for gold.
class LeagueCrateStaticInfoDialogController : public DialogController {
public:
    void Initialize(const Ptr<CrateStaticSlotData>& slot);
    void OnClickOpenNow();
    void OnClickNextLeague() { ShowLeague(leagueIndex + 1); }
    void OnCLickPrevLeague() { ShowLeague(leagueIndex - 1); }
    TYPE_OF(LeagueCrateStaticInfoDialogController, DialogController)

private:
    void ShowCurrentLeague();
    void ShowLeague(int index);
    void UpdateContent();
    void UpdateDiscountTimer();
    Ptr<LeagueCrateStaticInfoContext> context;
    Ptr<CrateStaticSlotData> data;
    int leagueIndex = 0, price = 0;  // the price that is shown, gold
};

}  // namespace Game
