/*
 * Follows console lines from the logging call to the stored log, the event listeners and the
 * on-screen label. The fixture turns recording on and listens for the log event, so a test can
 * compare what was stored with what was announced. Log, recording switch and listeners are shared
 * static state, which is why setup and teardown both clear it. The last test runs the whole game
 * instead and looks for the line on its screen.
 */
#include "game/frame/Console.h"

#include <gmock/gmock.h>

#include "engine/core/Task.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "game/frame/ConsoleController.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

class ConsoleTest : public testing::Test {
protected:
    struct Listener : Living {
        std::vector<std::string> lines;
        void OnLine(const ConsoleLogEvent& event) { lines.push_back(event.Text); }
    } listener;
    void SetUp() override {
        Loop::Reset();
        Console::Clear();
        Console::SetRecording(true);
        EventManager::AddEventListener(ConsoleLogEvent::ID, {&listener, &Listener::OnLine});
    }
    void TearDown() override {
        // The listener is a member of the fixture, so it has to leave the static event manager
        // before the fixture is destroyed. A handler built anew from the same object and method
        // matches the one added.
        EventManager::RemoveEventListener(ConsoleLogEvent::ID, {&listener, &Listener::OnLine});
        Console::SetRecording(false);
        Console::Clear();
        Loop::Reset();
    }
};

}  // namespace

TEST_F(ConsoleTest, KeepsTheLastLinesWhileItRecords) {
    for (int i = 0; i < 250; ++i) Console::Info(std::to_string(i), Console::Channel::Network);
    auto log = Console::GetFullConsoleLog();
    ASSERT_EQ(log.size(), 201u);
    EXPECT_EQ(log.front().Text, "49");
    EXPECT_EQ(log.back().Text, "249");
    EXPECT_EQ(log.back().Channel, ConsoleChannelType::Network);
    EXPECT_EQ(listener.lines.size(), 250u);
    Console::SetRecording(false);
    Console::Error("unseen");
    EXPECT_EQ(listener.lines.size(), 250u);
    EXPECT_EQ(Console::GetFullConsoleLog().back().Text, "249");
}

TEST_F(ConsoleTest, CutsLongLinesBetweenCharacters) {
    auto lengthOf = [](const std::string& text) {
        Console::Log(text);
        return Console::GetFullConsoleLog().back().Text.size();
    };
    EXPECT_EQ(lengthOf(std::string(16000, 'a')), 16000u);
    EXPECT_EQ(lengthOf(std::string(16001, 'a')), 16000u);
    std::string russian;
    for (int i = 0; i < 16001; ++i) russian += "ж";
    // The limit counts characters, not bytes: this letter takes two bytes in UTF-8, so 16000 of
    // them fill 32000 bytes. A cut by bytes could split a letter.
    EXPECT_EQ(lengthOf(russian), 32000u);
}

TEST_F(ConsoleTest, LinesOfOtherThreadsReachListenersOnTheMainThread) {
    auto run = []() -> Task<> {
        std::function<void()> work = [] { Console::Warning("from afar"); };
        co_await CoroutineUtils::DoInBackground(work);
    };
    SceneObject::Make("worker").Add<SelfDisabled>().StartTask(run);
    // The thread has to finish first; the frames after it then give the main thread its chance to
    // pass the line on.
    Tasks::FinishThreads();
    Loop::Advance(0.001f, 2);
    EXPECT_THAT(listener.lines, testing::ElementsAre("from afar"));
}

TEST_F(ConsoleTest, TheLatestLineIsShownForAWhile) {
    SceneObject& panel = SceneObject::Make("console");
    auto& image = panel.Add<Image>();
    auto& label = SceneObject::Make("text", &panel).Add<Label>();
    panel.Add<ConsoleController>();
    Loop::Advance(0.1f);
    // The game is paused, so the label's time has to run on real time.
    Time::SetScale(0);
    for (const char* line : {"one", "two", "three"}) Console::Log(line);
    Loop::Advance(1, 4);
    EXPECT_EQ(label.text, "three");
    EXPECT_EQ(image.colour.a, 0.75f);
    // Comes 4 s after "three" and starts the time again. "four" is still there 4 s later and gone
    // after 5 s, when the image turns transparent too.
    Console::Log("four");
    Loop::Advance(1, 4);
    EXPECT_EQ(label.text, "four");
    Loop::Advance(1);
    EXPECT_EQ(label.text, "");
    EXPECT_EQ(image.colour.a, 0);
    Time::SetScale(1);
}

TEST(Console, TheLatestLineStandsOverTheGame) {
    GameRun run;
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    for (int i = 0; i < 2; ++i) GameRun::Wait(0.2f);  // the first save has a line of its own, after its thread
    Console::SetRecording(true);
    Console::Warning("[NetworkUtils] <color=#EEEEEE>no answer for 5 s</color>, the next try in 30 s");
    GameRun::Wait(0.2f);
    EXPECT_TRUE(Player::Reads("no answer for 5 s"));
    Looks::Save("console-line");
    // Longer than the 5 s after which the label empties.
    GameRun::Wait(6);
    EXPECT_FALSE(Player::Reads("no answer for 5 s"));
    Console::SetRecording(false);
}
