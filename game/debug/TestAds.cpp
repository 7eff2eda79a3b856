#include "game/debug/TestAds.h"

#include <utility>

#include "engine/core/Task.h"
#include "game/frame/Console.h"
#include "game/online/ChartboostManager.h"
#include "game/online/FyberManager.h"

namespace Game {

static Task<> Play(Ptr<AdKit> kit, AdsType type) {
    co_await RealSeconds(3);
    if (kit->tell) kit->tell(type, AdKit::Notice::Completed, "");
    if (kit->tell)
        kit->tell(type, AdKit::Notice::Closed,
                  type == AdsType::RewardedVideo ? "CLOSE_FINISHED" : "ReasonUserClosedAd");
}

void TestAds::Fetch(AdsType type) { tell(type, Notice::Fetched, "test ad"); }
void TestAds::Start(AdsType type) { Tasks::StartFree(Play(Ptr<AdKit>(shared_from_this()), type)); }

void TestAds::OpenTestScreen() { Console::Info("The test ads are ready.", ConsoleChannelType::Advertising); }

void TestAds::Switch(bool on) {
    static bool isOn = false;
    if (on == isOn || (on && OutsideServices::OfferWall->IsAvailable())) return;
    isOn = on;
    OutsideServices::OfferWall = on ? Ptr<AdNetwork>(New<FyberManager>(New<TestAds>(), 0)) : New<AdNetwork>();
    OutsideServices::Interstitials = on ? Ptr<AdNetwork>(New<ChartboostManager>(New<TestAds>())) : New<AdNetwork>();
}

}  // namespace Game
