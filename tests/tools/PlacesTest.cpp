#include <gtest/gtest.h>

#include "engine/files/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/physics/LayerTable.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "game/data/GlobalData.h"

// The race scenes, the menu's places and the things on the road, as the engine loads them.
namespace {

using namespace Engine;

TEST(Places, EveryDocumentIsFlawless) {
    Game::GlobalData::LoadConfigurations(true);  // has the texts
    for (const char* folder : {"Scenes/", "Prefabs/"}) {
        auto names = Resources::Names(ResourceKind::Document, folder);
        EXPECT_GE(names.size(), 7u) << folder;
        for (auto& name : names)
            for (auto& problem : CheckDocument(name)) ADD_FAILURE() << problem;
    }
    Loop::Reset();
}

TEST(Places, WallsAreFeltFromTheRoad) {
    Instantiate(Template::Load("Prefabs/Roads/highfell_1"));
    Loop::Advance(0.02f, 2);
    // The road's first point lies in the middle, its first metres lead towards z.
    Vector3 middle(0, 33, 0);
    struct Side {
        Vector3 way;
        const char *tag, *name;
    };
    for (auto& side :
         {Side{-Right, "RoadZaborLeft", "highfell_1_colliderL"}, {Right, "RoadZaborRight", "highfell_1_colliderR"}}) {
        auto hit = Physics::Cast(middle, side.way, 25, LayerTable::Mask("TrackBorder"));
        ASSERT_TRUE(hit) << side.name;
        EXPECT_NEAR(hit->distance, 8.6f, 0.1f);
        EXPECT_EQ(hit->collider.Object().tag, side.tag);
        EXPECT_EQ(hit->collider.Object().name, side.name);
    }
    Loop::Reset();
}

}  // namespace
