#include "game/rules/VinylRules.h"

#include <gtest/gtest.h>

#include <cmath>

#include "tests/game/rules/RulesFixture.h"

class VinylSides : public RulesTest {};

TEST(VinylRules, AVinylFollowsTheFingerFromEverySideOfTheCar) {
    struct {
        float yaw;
        Vector2 moved;  // for a finger that goes 3 to the right and 1 up
    } const sides[] = {{90, {3, 1}},    {35, {3, 1}}, {145, {3, 1}},  {180, {1, -3}}, {270, {-3, -1}},
                       {215, {-3, -1}}, {0, {-1, 3}}, {-10, {-1, 3}}, {-90, {-3, -1}}};
    for (auto& side : sides) {
        SCOPED_TRACE(side.yaw);
        VinylItem vinyl;
        vinyl.Id = "star";
        VinylRules::Move(vinyl, {3, 1}, side.yaw);
        EXPECT_EQ(Vector2(vinyl.X, vinyl.Y), side.moved);
    }
}

TEST(VinylRules, TheLastOneLiesOnTopAndEachKeepsItsRecord) {
    CarData car;
    Ptr<VinylItem> star = VinylRules::Add(car, "star"), bolt = VinylRules::Add(car, "bolt"),
                   flame = VinylRules::Add(car, "flame");
    star->X = 100;
    VinylRules::SwitchTarget(car, star);
    EXPECT_EQ(star->TargetType, VinylTargetType::Glass);
    EXPECT_EQ(star->X, 100);
    EXPECT_EQ(car.Vinyls, (List<Ptr<VinylItem>>{bolt, flame, star}));

    VinylRules::Remove(car, *bolt);
    EXPECT_EQ(car.Vinyls.Count(), 2);
    const float place = bolt->X;
    VinylRules::Move(*bolt, {5, 5}, 90);  // somebody still holds it
    EXPECT_EQ(bolt->X, place);
    VinylRules::Zoom(*star, -99);
    EXPECT_GT(star->Scale, 0) << "the bake divides by it";
    for (int i = 0; i < 200; ++i) VinylRules::Zoom(*star, star->Scale);
    EXPECT_TRUE(std::isfinite(star->Scale)) << "no save can hold it";
}

TEST(VinylRules, TwoCarsThatWearAPackDontShareIt) {
    CarData first, second;
    const List<Ptr<VinylItem>> pack{New<VinylItem>()};
    pack[0]->Id = "star";
    VinylRules::Wear(first, pack);
    VinylRules::Wear(second, pack);
    first.Vinyls[0]->X = 50;
    EXPECT_EQ(second.Vinyls[0]->X, 0);
    EXPECT_EQ(pack[0]->X, 0);
}

TEST_F(VinylSides, AStickerPlacedOnTheWholeCarBelongsToTheSideWhereItLies) {
    const VinylRules::Side left{VinylSideType::Left}, right{VinylSideType::Right}, top{VinylSideType::Top};
    CarData car;
    Ptr<VinylItem> vinyl = VinylRules::Add(car, "star");
    EXPECT_TRUE(top.Has(*vinyl) && !left.Has(*vinyl) && !right.Has(*vinyl));
    vinyl->Y = -200;
    EXPECT_TRUE(left.Has(*vinyl) && !top.Has(*vinyl));
    Ptr<VinylItem> copy = VinylRules::CopyToOtherSide(car, *vinyl);
    ASSERT_TRUE(copy);
    EXPECT_TRUE(right.Has(*copy) && !left.Has(*copy));
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *copy)) << "the first one lies there";
}

TEST_F(VinylSides, ACopyIsTheMirrorImageOnTheOtherSide) {
    CarData car;
    const VinylRules::Side left{VinylSideType::Left}, right{VinylSideType::Right}, top{VinylSideType::Top};
    Ptr<VinylItem> vinyl = left.NewVinyl();
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *vinyl)) << "it has no picture yet";
    vinyl->Id = "flame";
    Ptr<VinylItem> copy = VinylRules::CopyToOtherSide(car, *vinyl);
    ASSERT_TRUE(copy);
    EXPECT_TRUE(right.Has(*copy) && !left.Has(*copy));
    EXPECT_EQ(copy->Y, -vinyl->Y);
    EXPECT_EQ(copy->Angle, -vinyl->Angle);
    EXPECT_NE(copy->Flip, vinyl->Flip);
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *vinyl)) << "whoever presses twice gets one";
    Ptr<VinylItem> hood = top.NewVinyl();
    hood->Id = "flame";
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *hood));
}

TEST_F(VinylSides, WhatIsWrittenIsReadFromLeftToRightOnBothSides) {
    for (const char* id : {"text", "image"}) {
        auto config = New<VinylConfig>();
        config->id = config->category = id;
        GlobalData::Configurations->Vinyls.push_back(config);
    }
    CarData car;
    Ptr<VinylItem> written = VinylRules::Side{VinylSideType::Left}.NewVinyl();
    VinylRules::SetPicture(*written, "text");
    EXPECT_FALSE(written->Flip || VinylRules::CopyToOtherSide(car, *written)->Flip);

    Ptr<VinylItem> right = VinylRules::Side{VinylSideType::Right}.NewVinyl();
    VinylRules::SetPicture(*right, "text");
    EXPECT_FALSE(right->Flip);
    right->Flip = true;  // of an older save
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *right)->Flip);
    VinylRules::SetPicture(*right, "image");
    EXPECT_TRUE(right->Flip);

    for (float y : {-264.f, 0.f, 264.f})
        for (bool flip : {false, true}) {
            VinylItem placed{.Id = "image", .Y = y, .Flip = flip};  // on the whole car, and mirrored by hand
            VinylRules::SetPicture(placed, "text");
            EXPECT_FALSE(placed.Flip) << y;
        }
}
