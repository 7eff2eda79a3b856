#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/AdsManager.h"
#include "game/online/ChartboostManager.h"
#include "game/online/FyberManager.h"

using namespace Game;
using enum AdKit::Notice;

namespace {

// Does nothing by itself; a test tells what the maker's kit would.
class ScriptedKit : public AdKit {
public:
    std::string calls;
    void Fetch(AdsType type) override { calls += "fetch " + EnumToText(type) + " "; }
    void Start(AdsType type) override { calls += "start " + EnumToText(type) + " "; }
    std::string Calls() { return std::exchange(calls, ""); }
};

std::string Shown(AdNetwork& network, AdsType type, const std::function<void()>& then = {}) {
    std::string answers;
    network.Show(type, [&](AdsCallbackEventType result) { answers += EnumToText(result) + " "; });
    if (then) then();
    return answers;
}

struct Case {
    AdsType type;
    std::vector<std::pair<AdKit::Notice, const char*>> told;
    const char* outcome;
};

}  // namespace

TEST(AdNetworks, TheOfferWallPaysOnlyWhatWasSeenToItsEnd) {
    auto kit = New<ScriptedKit>();
    FyberManager wall(kit, 1000);
    constexpr AdsType Video = AdsType::RewardedVideo, Between = AdsType::Interstitial;
    const Case cases[] = {
        {Video, {{Closed, "CLOSE_FINISHED"}}, "Complete "},
        {Video, {{Closed, "CLOSE_FINISHED"}, {Closed, "CLOSE_FINISHED"}}, "Complete "},
        {Video, {{Closed, "CLOSE_ABORTED"}}, "ErrorPlayVideo "},
        {Video, {{Closed, "something else"}}, "ErrorUnknown "},
        {Video, {{Fault, "no memory"}}, "ErrorNativeException "},
        {Between, {{Closed, "ReasonUserClickedOnAd"}}, "Complete "},
        {Between, {{Closed, "ReasonUserClosedAd"}}, "Complete "},
        {Between, {{Closed, "CLOSE_FINISHED"}}, "ErrorUnknown "},
    };
    for (auto& one : cases) {
        kit->tell(one.type, Fetched, "");
        auto tell = [&] {
            for (auto& [notice, message] : one.told) kit->tell(one.type, notice, message);
        };
        EXPECT_EQ(Shown(wall, one.type, tell), one.outcome) << one.told[0].second;
        EXPECT_FALSE(wall.HasCache(one.type)) << "it is used up";
    }
    kit->Calls();
    EXPECT_EQ(Shown(wall, Video), "ErrorCache ");
    EXPECT_EQ(kit->Calls(), "fetch RewardedVideo ");
    kit->tell(Video, Fetched, "");
    kit->tell(Between, Fetched, "");
    kit->tell(Video, NotFetched, "no network");
    EXPECT_TRUE(wall.HasCache(Video)) << "a second request failed, but the first one brought a video";
    kit->tell(Video, NotFetched, "");
    EXPECT_FALSE(wall.HasCache(Video));
    EXPECT_TRUE(wall.HasCache(Between)) << "only that kind is gone";
    wall.staleVideoTotalHours = 0;
    EXPECT_FALSE(wall.HasCache(Between)) << "too old by the minute";
}

TEST(AdNetworks, TheOtherOneTellsTheFirstOutcomeOnly) {
    auto kit = New<ScriptedKit>();
    ChartboostManager network(kit);
    EXPECT_EQ(kit->Calls(), "fetch Interstitial ");
    constexpr AdsType Video = AdsType::RewardedVideo, Between = AdsType::Interstitial;
    EXPECT_EQ(Shown(network, Between) + Shown(network, Between), "ErrorCache ErrorCache ");
    EXPECT_EQ(kit->Calls(), "fetch Interstitial fetch Interstitial ");
    const Case cases[] = {
        {Between, {{Clicked, ""}, {Closed, ""}}, "Complete "},
        {Between, {{Closed, ""}}, "Complete "},
        {Between, {{Fault, ""}}, "ErrorNativeException "},
        {Video, {{Completed, ""}, {Closed, ""}}, "Complete "},
        {Video, {{Closed, ""}}, "ErrorPlayVideo "},
        {Video, {{NotFetched, ""}}, "ErrorAdNotAvailable "},
    };
    for (auto& one : cases) {
        kit->tell(one.type, Fetched, "");
        auto tell = [&] {
            for (auto& [notice, message] : one.told) kit->tell(one.type, notice, message);
        };
        EXPECT_EQ(Shown(network, one.type, tell), one.outcome);
    }
    kit->Calls();
    kit->tell(Between, Closed, "");
    EXPECT_EQ(kit->Calls(), "fetch Interstitial ") << "for the next time";
}
