#include "engine/input/Device.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameErrorEvent.h"
#include "game/rules/CarContextManager.h"
#include "game/ui/ErrorDialogController.h"
#include "tests/game/ui/GameUiFixture.h"

namespace {

using Screens = GameUiTest;
using enum ScreenType;

// From the bottom to the top, taken down from the top; only the top one is active.
std::string TakeDown() {
    auto* ui = UiController::Instance();
    std::string stack;
    while (ScreenController* top = ui->GetCurrentScreen()) {
        EXPECT_TRUE(top->Object().IsActive());
        stack = EnumToText(top->Type) + (stack.empty() ? "" : " ") + stack;
        ui->CloseScreen(*top, true);
    }
    return stack;
}

}  // namespace

TEST_F(Screens, LeadBackToTheHub) {
    struct {
        std::vector<ScreenType> open;
        ScreenType next;
        bool keepHistory;
        std::string stack;
    } cases[] = {
        {{Map, DriftTrains, TimeTrials}, Map, false, "Map"},
        {{Map, TimeTrials}, DriftTrains, false, "Map DriftTrains"},
        {{Map}, DriftTrains, true, "Map DriftTrains"},
        {{Map, DriftTrains}, Map, true, "Map"},
        {{Map, DriftTrains, TimeTrials}, DriftTrains, true, "Map DriftTrains"},
        {{DriftTrains, TimeTrials}, CrowdRaces, false, "CrowdRaces"},
        {{DriftTrains, TimeTrials}, CrowdRaces, true, "DriftTrains TimeTrials CrowdRaces"},
    };
    SceneObject::Make("Cars").Add<CarContextManager>();  // the hub's tabs look at it
    auto* ui = UiController::Instance();
    for (auto& one : cases) {
        for (ScreenType type : one.open) ui->ShowScreen(type);
        auto* before = ui->GetOpenedScreen<ScreenController>(one.next);
        ScreenController& shown = ui->ShowScreen(one.next, {}, one.keepHistory);
        EXPECT_TRUE(!before || before == &shown) << one.stack << ": made anew";
        EXPECT_EQ(TakeDown(), one.stack);
    }
}

TEST_F(Screens, ADialogThatGoesWithItsScreenIsClosed) {
    ScreenController& screen = UiController::Instance()->ShowScreen(DriftTrains);
    auto dialog = Open("ExitDialog");
    std::string answer;
    auto ask = [&]() -> Task<> {
        co_await dialog->Wait();
        answer = dialog->Result ? "yes" : "no";
    };
    UiController::Instance()->StartTask(ask);
    EXPECT_EQ(answer, "");
    screen.Close();
    Player::Wait(0.1f);
    EXPECT_EQ(answer, "no");
}

TEST_F(Screens, AnErrorNamesTheScreenOnceAndHidesItsDetails) {
    auto shown = [] { return ContextOf<ErrorDialogContext>(Player::Find("Error")); };
    EventManager::DispatchEvent(GameErrorEvent("Full disk"));
    EXPECT_EQ(shown()->Message.Get(), "Full disk");
    Player::Press("Error/Ok");
    UiController::Instance()->ShowScreen(DriftTrains);
    EventManager::DispatchEvent(GameErrorEvent("Full disk", "12 bytes left"));
    Player::Wait(0.1f);
    EXPECT_EQ(shown()->Message.Get(), "Full disk\nScreen: DriftTrains");
    for (bool visible : {false, true, false}) {
        EXPECT_EQ(Player::Reads("12 bytes left"), visible);
        Player::Press("Error/SwitchView");
    }
    Player::Press("Error/Copy");
    EXPECT_EQ(Device::Clipboard(), "12 bytes left");
    int taken = 0;
    Player::Find("Error").Get<ErrorDialogController>().Offer("A new disk may help.", "Buy one", [&] { ++taken; });
    Player::Press("Error/Copy");
    Player::Press("Error/SwitchView");
    EXPECT_FALSE(Player::Sees("Error/Copy"));
    Player::Press("Error/Offer");
    EXPECT_EQ(taken, 1);
    EXPECT_FALSE(Player::Sees("Error"));
}
