#include "game/rules/RaceKinds.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "game/data/GlobalData.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceGenerators.h"

using namespace Game;

namespace {

TEST(RaceKinds, EveryOriginHasOneRow) {
    auto origins = EnumNames<RaceOrigin>::List();
    for (const EnumValue& origin : origins)
        EXPECT_NO_THROW(RaceKinds::Of(static_cast<RaceOrigin>(origin.value))) << origin.name;
    EXPECT_EQ(RaceKinds::All().size(), origins.size());
    EXPECT_THROW(RaceKinds::Of(static_cast<RaceOrigin>(1000)), RangeError);
}

// Whoever adds a kind to the selection must have said how its races are made, and where its wins are kept.
TEST(RaceKinds, WhatThePlayerCanChooseCanBeStarted) {
    for (RaceOrigin origin : RaceKinds::Where(&RaceKind::isInSelection)) {
        const RaceKind& kind = RaceKinds::Of(origin);
        EXPECT_TRUE(RaceGenerators::OfSeries(origin) && kind.series && kind.tracks.order && *kind.title)
            << EnumToText(origin);
        EXPECT_NE(kind.card, SplashScreenType::DEFAULT) << EnumToText(origin);
    }
}

// What a record's list of fields leaves out is forgotten with the next start.
TEST(RaceKinds, StreaksAndTurnsOfRoadsAreSaved) {
    for (RaceOrigin origin : RaceKinds::Where(&RaceKind::isInSelection)) {
        const RaceKind& kind = RaceKinds::Of(origin);
        ProfileData profile;
        (profile.*kind.series).Wins = 3;
        profile.*kind.tracks.counter = 2;
        profile.*kind.tracks.used = {"coast"};
        auto next = FromJson<ProfileData>(ToJson(profile));
        EXPECT_EQ((next.*kind.series).Wins, 3) << EnumToText(origin);
        EXPECT_EQ(next.*kind.tracks.counter, 2) << EnumToText(origin);
        EXPECT_EQ((next.*kind.tracks.used).size(), 1u) << EnumToText(origin);
        TrackConfig track;
        track.*kind.tracks.order = 4;
        EXPECT_EQ(FromJson<TrackConfig>(ToJson(track)).*kind.tracks.order, 4) << EnumToText(origin);
    }
}

TEST(RaceKinds, WhatThePlayerCanChooseIsDescribedAndHasRoads) {
    GlobalData::LoadConfigurations(true);
    for (RaceOrigin origin : RaceKinds::Where(&RaceKind::isInSelection)) {
        EXPECT_TRUE(ConfigurationsExtensions::GetRaceMode(EnumToText(origin))) << EnumToText(origin);
        EXPECT_TRUE(First(GlobalData::Configurations->Tracks, [&](auto& track) {
            return track.*RaceKinds::Of(origin).tracks.order > 0;
        })) << EnumToText(origin);
    }
    GlobalData::Configurations = nullptr;
}

TEST(RaceKinds, ADuelHasTheMinimapOfTheKindThatItIsDrivenLike) {
    GlobalData::UserProfile = New<UserData>();
    EXPECT_FALSE(RaceKinds::HasMinimap(RaceOrigin::PVP)) << "nobody to race against";
    auto& slot = Profile().PvpLastSlot = New<PvpSlot>();
    for (auto [kind, hasMinimap] :
         {std::pair{"", true}, {"GhostRaces", true}, {"DragRacers", false}, {"DragNRace", false}}) {
        slot->raceType = kind;
        EXPECT_EQ(RaceKinds::HasMinimap(RaceOrigin::PVP), hasMinimap) << kind;
    }
    GlobalData::UserProfile = nullptr;
}

}  // namespace
