#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

void Picture(const std::string& name) { Looks::Save("run-" + name); }
bool Arrives(ScreenType screen) {
    return GameRun::Until([=] { return GameRun::IsOn(screen); });
}
bool Appears(const std::string& name) {
    return GameRun::Until([=] { return Player::Sees(name); }, 5);
}

}  // namespace

// From a first start to the next one, with nothing but a finger.
TEST(PlayerRun, ClaimsSpeaksRussianMeetsAnErrorAndComesBack) {
    std::string model;
    {
        GameRun run;
        ASSERT_TRUE(Arrives(ScreenType::CarClaim));
        Picture("1-first-car");
        ASSERT_TRUE(Appears("CarClaim/Leave"));
        Player::Press("CarClaim/Leave");
        ASSERT_TRUE(Arrives(ScreenType::Map));
        model = Profile().ActiveCarModel;
        Player::Wait(1);
        Picture("2-hub");

        GlobalData::IsDebug = true;  // its page can cause an error
        Player::Press("Tabs/Profile");
        ASSERT_TRUE(Appears("UserProfile"));
        Player::Wait(0.5f);
        Picture("3-profile");
        Player::Press("UserProfile/Save");
        GameRun::Wait(0.5f);
        ASSERT_TRUE(Arrives(ScreenType::Map));  // the cover is away
        Player::Press("UserProfile/Settings");
        ASSERT_TRUE(Appears("LangPage") || Appears("GraphicsPage"));
        Player::Press("Categories/Lang");
        Player::Wait(0.3f);
        for (int i = 0; i < 3 && !Player::Reads("Настройки"); ++i) {
            Player::Press("LangPage/Language");
            Player::Wait(0.3f);
        }
        EXPECT_TRUE(Player::Reads("Настройки"));
        Picture("4-settings");

        Profile().Nickname = "unsaved";
        Player::Press("Categories/Debug");
        Player::Wait(0.3f);
        Log::SetPrinting(false);
        Player::Press("DebugPage/Error");
        Log::SetPrinting(true);
        ASSERT_TRUE(Appears("SwitchView"));
        Player::Wait(0.5f);
        Picture("5-error");
        Player::Press("Ok");
        ASSERT_TRUE(GameRun::Until([] { return !Player::Sees("SwitchView"); }));
        ASSERT_TRUE(Arrives(ScreenType::Map));
        EXPECT_EQ(Profile().ActiveCarModel, model);
        EXPECT_NE(Profile().Nickname, "unsaved") << "the last saved profile is back";
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(Arrives(ScreenType::Map));
    Player::Wait(1);
    EXPECT_EQ(Profile().ActiveCarModel, model);
    Picture("6-next-start");
    GlobalData::IsDebug = false;
    LocalizationManager::Initialize(LocalizationManager::English);
}
