#include <gtest/gtest.h>

#include <filesystem>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/presentation/CarRenders.h"
#include "game/rules/CarBuilding.h"
#include "game/styling/CarPlaceController.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

void Save(const std::string& name) {
    std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures/styling");
    Png::Save(*Screen::Picture()->ReadBack(), SOURCE_FOLDER "/build/pictures/styling/" + name + ".png");
}

const MaterialData& Material(MaterialType type) {
    return *First(GlobalData::UserProfile->Cars[0]->Materials, [&](auto& entry) { return entry.Type == type; });
}

TEST(Styling, ChangesTheCarAtOnceAndKeepsItsLook) {
    GameRun run;
    ASSERT_TRUE(GameRun::ToHub());
    CarData& car = *GlobalData::UserProfile->Cars[0];

    Player::Press("Styling");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Style); }));
    Player::Press("Vinyls");
    Player::Press("Following");
    EXPECT_FALSE(car.Vinyls.empty());
    GameRun::Wait(0.3f);
    Save("vinyls");
    Player::Press("Glass");
    Player::Press("Following");
    Player::Press("Plate");
    Player::Write("*k12a");
    Player::Press(Key::Return);
    EXPECT_TRUE(car.Nickname.ends_with("K12")) << car.Nickname;

    Player::Press("Body");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::StyleBodyPaint); }));
    std::string before = Material(MaterialType::body).Paints[0];
    Player::Press("Chrome");
    Player::Press("Following");
    EXPECT_NE(Material(MaterialType::body).Paints[0], before);
    EXPECT_EQ(Material(MaterialType::body).PaintType, PaintType::Chrome);
    GameRun::Wait(0.3f);
    Save("body");
    Player::Press("Back");

    Player::Press("Wheels");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::StyleWheels); }));
    for (const char* category : {"Design", "Radius", "Stance", "DiskColour", "InnerColour", "Brakes"}) {
        Player::Press(category);
        Player::Press("Following");
    }
    GameRun::Wait(0.3f);
    Save("wheels");
    Player::Press("Home");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_FALSE(CarPlaceController::Instance()->Car());
    EXPECT_TRUE(CarUtils::AvailableOnDriveVynils(VinylTargetType::Body, car));
    GameRun::Wait(0.3f);
    Save("hub");
}

}  // namespace
