#include "game/race/RaceTexts.h"

#include <gtest/gtest.h>

#include "engine/ui/RichText.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"

using namespace Game;

TEST(RaceTexts, TellWhatADefeatCameFrom) {
    GlobalData::LoadConfigurations(true);  // with the texts: without them figures are left out
    const struct {
        const char* reason;
        RaceFigures race;
        CarHelp help = CarHelp::NewParts;
    } Cases[] = {
        {"why_lost_late",
         {.secondsBehind = 1.2f, .rating = 129, .winnersRating = 140, .slowingHits = 4, .startedLate = 0.9f}},
        {"why_lost_hits",
         {.secondsBehind = 3, .rating = 129, .winnersRating = 140, .slowingHits = 4, .startedLate = 0.9f}},
        {"why_lost_gear",
         {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 216, .startedLate = 0.4f, .stuckInGear = 1}},
        {"why_lost_car",
         {.nitroSeconds = 9, .secondsBehind = 0.3f, .rating = 129, .winnersRating = 216, .slowingHits = 4}},
        {"why_lost_hits",
         {.nitroSeconds = 9, .secondsBehind = 0.3f, .rating = 129, .winnersRating = 140, .slowingHits = 4}},
        {"why_lost_car", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 162, .slowingHits = 2}},
        {"why_lost_upgrade", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 162}, CarHelp::Upgrade},
        {"why_lost_cards", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 162}, CarHelp::CardsForTheRace},
        {"why_lost_other", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 162}, CarHelp::OtherCar},
        {"why_lost_nitro", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 216}, CarHelp::None},
        {"why_lost_hits", {.secondsBehind = 0.3f, .rating = 129, .winnersRating = 129, .slowingHits = 1}},
        {"why_lost_nitro", {.nitroSeconds = 1, .secondsBehind = 0.3f, .rating = 162, .winnersRating = 129}},
        {"why_lost_close", {.nitroSeconds = 9, .secondsBehind = 0.3f, .rating = 162, .winnersRating = 129}},
        {"why_lost_close", {.nitroSeconds = 9, .secondsBehind = 0.6f, .rating = 500, .winnersRating = 501}},
        {"why_lost_drag",
         {.nitroSeconds = 9, .secondsBehind = 0.3f, .rating = 162, .winnersRating = 129, .isDrag = true}}};
    for (auto& [reason, race, help] : Cases)
        EXPECT_EQ(RaceTexts::WhyLost(race, help),
                  LocalizationManager::Get(reason, Format("{0:0.0}", race.secondsBehind), race.slowingHits,
                                           race.winnersRating, race.rating, race.stuckInGear,
                                           Format("{0:0.0}", race.startedLate)));
    EXPECT_TRUE(RaceTexts::WhyLost({.secondsBehind = 0.035f}, CarHelp::None).starts_with("0.035 s")) << "as the table";
}

TEST(RaceTexts, AScoreIsNeverRoundedUpToTheGoal) {
    EXPECT_EQ(RaceTexts::ToDriftScore(RaceGoalType::DriftMetersTotal, 1199.7f).substr(0, 5), "1199 ");
}

TEST(RaceTexts, OneSwingHasNoPlural) {
    GlobalData::LoadConfigurations(true);  // with the texts
    EXPECT_EQ(RaceTexts::ToDriftScore(RaceGoalType::DriftZigZag, 1), "1 swing");
    EXPECT_EQ(RaceTexts::ToDriftScore(RaceGoalType::DriftZigZag, 2), "2 swings");
}

// Minutes, seconds and hundredths, of which the seconds stand out: else it looks like hours.
TEST(RaceTexts, ATimeLeftIsReadInSeconds) {
    const struct {
        float seconds;
        const char *all, *read;
    } Cases[] = {{30.4f, "00:30:40", "30"}, {75.999f, "01:15:99", "01:15"}, {-1, "00:00:00", "00"}};
    for (auto& [seconds, all, read] : Cases) {
        const TextStyle plain;
        const StyledText text = StyledText::Read(RaceTexts::ToTimeLeft(seconds), plain);
        std::u32string whole, bright;
        for (auto& letter : text.letters) {
            whole += letter.code;
            if (text.styles[letter.style] == plain) bright += letter.code;
        }
        EXPECT_EQ(ToUtf8(whole), all);
        EXPECT_EQ(ToUtf8(bright), read);
    }
}
