#include "game/rules/VinylRules.h"

#include <gtest/gtest.h>

#include "engine/core/Json.h"

using namespace Game;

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

TEST(VinylRules, APackThatIsTriedKeepsThePlayersOwnUntilHeChangesIt) {
    CarData car;
    VinylRules::Add(car, "star");
    for (auto& pack : VinylRules::Packs()) {
        SCOPED_TRACE(pack);
        VinylRules::Wear(car, VinylRules::ReadPack(pack));
        Ptr<CarData> later = FromJson<Ptr<CarData>>(ToJson(car));  // saved and loaded
        EXPECT_EQ(VinylRules::WornPack(*later), pack);
        EXPECT_EQ(VinylRules::OwnVinyls(*later)[0]->Id, "star");
    }
    VinylRules::Wear(car, VinylRules::OwnVinyls(car));
    EXPECT_EQ(car.Vinyls[0]->Id, "star");
    EXPECT_EQ(VinylRules::WornPack(car), "");

    VinylRules::Wear(car, VinylRules::ReadPack("rally"));
    car.Vinyls[0]->X += 1;
    VinylRules::Wear(car, VinylRules::ReadPack("flames"));
    EXPECT_EQ(VinylRules::OwnVinyls(car).Count(), VinylRules::ReadPack("rally").Count());
}

TEST(VinylRules, APackComesOffAndThePlayersOwnAreBack) {
    CarData car;
    VinylRules::Add(car, "star");
    auto wearPack = [&] { VinylRules::Wear(car, VinylRules::ReadPack("rally")); };

    wearPack();
    VinylRules::RemoveAll(car);
    ASSERT_EQ(car.Vinyls.Count(), 1);
    EXPECT_EQ(car.Vinyls[0]->Id, "star");

    wearPack();
    while (!car.Vinyls.empty()) VinylRules::Remove(car, *Ptr<VinylItem>(car.Vinyls[0]));
    ASSERT_EQ(VinylRules::OwnVinyls(car).Count(), 1) << "one by one";
    wearPack();
    VinylRules::Add(car, "bolt");
    VinylRules::Wear(car, VinylRules::OwnVinyls(car));  // the changed pack is his now, and worn
    VinylRules::RemoveAll(car);
    ASSERT_EQ(VinylRules::OwnVinyls(car).Count(), 1) << "the older ones";
    VinylRules::Wear(car, VinylRules::OwnVinyls(car));
    EXPECT_EQ(car.Vinyls[0]->Id, "star");
}

TEST(VinylRules, WhatWasRemovedAtOnceIsKeptUntilSomethingElseIs) {
    Ptr<CarData> car = New<CarData>();
    auto removeAll = [&] {  // a double tap, and the game is closed
        VinylRules::RemoveAll(*car);
        VinylRules::RemoveAll(*car);
        car = FromJson<Ptr<CarData>>(ToJson(car));
        EXPECT_TRUE(car->Vinyls.empty());
    };
    auto kept = [&] {
        std::string ids;
        for (auto& vinyl : VinylRules::OwnVinyls(*car)) ids += vinyl->Id + " ";
        return ids;
    };
    VinylRules::Add(*car, "star");
    VinylRules::Wear(*car, VinylRules::ReadPack("rally"));
    removeAll();
    EXPECT_EQ(kept(), "star ");

    VinylRules::Remove(*car, *VinylRules::Add(*car, "moon"));
    EXPECT_EQ(kept(), "star ") << "one that was tried and removed";
    VinylRules::Wear(*car, VinylRules::ReadPack("rally"));
    VinylRules::Add(*car, "moon");
    removeAll();
    EXPECT_EQ(kept(), "star ") << "a pack can be had again";

    VinylRules::Add(*car, "bolt");
    VinylRules::Add(*car, "flame");
    removeAll();
    EXPECT_EQ(kept(), "bolt flame ") << "he had begun anew";
    VinylRules::Wear(*car, VinylRules::OwnVinyls(*car));
    EXPECT_EQ(car->Vinyls.Count(), 2);
}

TEST(VinylRules, AStickerPlacedOnTheWholeCarBelongsToTheSideWhereItLies) {
    const VinylRules::Side left{VinylSideType::Left}, right{VinylSideType::Right}, top{VinylSideType::Top};
    CarData car;
    Ptr<VinylItem> vinyl = VinylRules::Add(car, "star");
    EXPECT_TRUE(top.Has(*vinyl) && !left.Has(*vinyl) && !right.Has(*vinyl));
    vinyl->Y = -200;
    EXPECT_TRUE(left.Has(*vinyl) && !top.Has(*vinyl));
    Ptr<VinylItem> copy = VinylRules::CopyToOtherSide(car, *vinyl);
    ASSERT_TRUE(copy);
    EXPECT_TRUE(right.Has(*copy) && !left.Has(*copy));
}

TEST(VinylRules, ACopyIsTheMirrorImageOnTheOtherSide) {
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
    Ptr<VinylItem> hood = top.NewVinyl();
    hood->Id = "flame";
    EXPECT_FALSE(VinylRules::CopyToOtherSide(car, *hood));
}
