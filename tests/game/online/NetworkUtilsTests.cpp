#include "game/online/NetworkUtils.h"

#include <gmock/gmock.h>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/online/NetworkManager.h"
#include "game/online/TopPlayerData.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/UiController.h"
#include "tests/support/Backend.h"
#include "tests/support/Player.h"

using namespace Game;

static Task<> LookAtACar(bool& hasGivenUp) {
    auto car = co_await NetworkUtils::GetTopPlayerHeavyData<SeasonDefaultTopHeavyData>("exp_season_1", "somebody");
    hasGivenUp = !car;
}

TEST(BackendCalls, ThePlayerWaitsBehindDialogsUntilTheTimeIsKnown) {
    Backend backend;
    Scenes::Add("Base");
    SceneObject& overlay = SceneObject::Make("Overlay");
    overlay.Add<Canvas>().kind = CanvasKind::Top;
    SceneObject& managers = SceneObject::Make("Managers");
    managers.SetActive(false);
    managers.Add<Canvas>();
    auto& ui = managers.Add<UiController>();
    ui.AlwaysOverlayCanvas = overlay;
    auto& application = managers.Add<ApplicationManager>();
    application.SetEnabled(false);  // the game itself doesn't start
    auto& network = managers.Add<NetworkManager>();
    managers.SetActive(true);
    network.urlDebug = network.urlRelease = backend.Url();

    EXPECT_TRUE(ui.StartTask(NetworkUtils::UpdateTime()).Done()) << "offline there is nothing to ask";
    network.isOnline = true;
    backend.SetTime(1600000000);
    backend.Next("GetGameParamsRequest", {.status = 1});
    backend.Next("GetGameParamsRequest", {.text = R"({"@status": 0})"});                              // half a reply
    backend.Next("GetGameParamsRequest", {.text = R"({"@status": 0, "@timestamp": 260000000000})"});  // the year 10209
    Backend::SetNetwork(false);
    Started<> update = ui.StartTask(NetworkUtils::UpdateTime());
    Player::Press("ErrorInternetDisabled/Ok");
    ASSERT_TRUE(Player::Sees("ErrorInternetDisabled")) << "as long as there is no network";
    EXPECT_TRUE(backend.Received().empty());
    Backend::SetNetwork(true);
    Player::Press("ErrorInternetDisabled/Ok");
    for (int failures = 0; failures < 3; ++failures) {
        ASSERT_TRUE(Backend::Play([] { return Player::Sees("ErrorServerTimeout"); }));
        Player::Press("ErrorServerTimeout/Ok");
    }
    ASSERT_TRUE(Backend::Play([&] { return update.Done(); }));
    EXPECT_NEAR((GameDateTime::UtcNow() - DateTime(2020, 9, 13, 12, 26, 40)).TotalSeconds(), 5, 5);

    backend.Next("GetGameParamsRequest", {.delay = 0.3});
    Ptr<RequestHandler> slow = network.Queue(New<RequestGetParameters>("1", List<std::string>()));
    Started<> late = ui.StartTask(NetworkUtils::UpdateTime());
    ASSERT_TRUE(Backend::Play([&] { return backend.Received().size() == 5; }));
    network.CleanPendingRequests();  // the player looks at another window
    EXPECT_TRUE(Backend::Play([&] { return late.Done(); })) << "it is asked again";
    EXPECT_FALSE(Player::Sees("ErrorServerTimeout"));

    backend.Next("ChampionshipHeavyDataRequest", {.isClosing = true});
    for (int i = 0; i < 3; ++i) backend.Next("ChampionshipHeavyDataRequest", {.status = 1});
    bool hasGivenUp = false;
    backend.Next("GetGameParamsRequest", {.status = 1});
    Started<> clock = ui.StartTask(NetworkUtils::UpdateTime());
    ASSERT_TRUE(Backend::Play([] { return Player::Sees("ErrorServerTimeout"); }));
    Player::Press("ErrorServerTimeout/Leave");
    EXPECT_TRUE(Backend::Play([&] { return clock.Done(); })) << "a race starts by the clock that runs";
    Started<> look = ui.StartTask(LookAtACar(hasGivenUp));
    ASSERT_TRUE(Backend::Play([] { return Player::Sees("ErrorServerTimeout"); }));
    Player::Press(Key::Escape);
    EXPECT_TRUE(Backend::Play([&] { return hasGivenUp; })) << "nobody has to wait for another player's car";

    backend.Next("GetGameParamsRequest", {.isHeld = true});
    for (int races = 0; races < 2; ++races)
        EXPECT_TRUE(ui.StartTask(NetworkUtils::UpdateTime()).Done()) << "he plays on without the server";
    backend.Release();
    EXPECT_TRUE(Backend::Play([&] { return !network.isGivenUp; })) << "it is there again";
    Backend::SetNetwork(false);
    Started<> first = ui.StartTask(NetworkUtils::UpdateTime()), second = ui.StartTask(NetworkUtils::UpdateTime());
    Backend::SetNetwork(true);
    Player::Press("ErrorInternetDisabled/Ok");
    EXPECT_FALSE(Player::Sees("ErrorInternetDisabled")) << "told once";
    EXPECT_TRUE(Backend::Play([&] { return first.Done() && second.Done(); }));
    Loop::Reset();
}
