#include "game/race/RaceTexts.h"

#include <gtest/gtest.h>

#include "game/frame/LocalizationManager.h"

using namespace Game;

TEST(RaceTexts, TellWhatADefeatCameFrom) {
    const struct {
        ConvertUtils::Defeat defeat;
        const char* reason;
    } Cases[] = {
        {{.seconds = 1.2f, .hits = 4, .rating = 129, .winnersRating = 140, .startedLate = 0.9f}, "why_lost_late"},
        {{.seconds = 3, .hits = 4, .rating = 129, .winnersRating = 140, .startedLate = 0.9f}, "why_lost_hits"},
        {{.seconds = 0.3f, .rating = 129, .winnersRating = 216, .startedLate = 0.4f, .stuckInGear = 1},
         "why_lost_gear"},
        {{.seconds = 0.3f, .hits = 4, .rating = 129, .winnersRating = 216, .nitroSeconds = 9}, "why_lost_car"},
        {{.seconds = 0.3f, .hits = 4, .rating = 129, .winnersRating = 140, .nitroSeconds = 9}, "why_lost_hits"},
        {{.seconds = 0.3f, .hits = 2, .rating = 129, .winnersRating = 162}, "why_lost_car"},
        {{.seconds = 0.3f, .rating = 129, .winnersRating = 162, .canUpgrade = true}, "why_lost_upgrade"},
        {{.seconds = 0.3f, .hits = 1, .rating = 129, .winnersRating = 129}, "why_lost_hits"},
        {{.seconds = 0.3f, .rating = 162, .winnersRating = 129, .nitroSeconds = 1}, "why_lost_nitro"},
        {{.seconds = 0.3f, .rating = 162, .winnersRating = 129, .nitroSeconds = 9}, "why_lost_close"}};
    for (auto& [defeat, reason] : Cases)
        EXPECT_EQ(ConvertUtils::WhyLost(defeat),
                  LocalizationManager::Get(reason, Format("{0:0.0}", defeat.seconds), defeat.hits, defeat.winnersRating,
                                           defeat.rating, defeat.stuckInGear, Format("{0:0.0}", defeat.startedLate)));
}
