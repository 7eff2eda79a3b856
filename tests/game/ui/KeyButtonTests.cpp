#include "game/ui/KeyButton.h"

#include <filesystem>
#include <regex>

#include "engine/files/SafeFile.h"
#include "engine/ui/Button.h"
#include "tests/game/ui/GameUiFixture.h"

namespace {

class Keyboard : public GameUiTest {};

TEST_F(Keyboard, AnswersForTheTopmostDialogOnly) {
    auto below = Open("Message");
    auto above = Open("Message");
    Player::Press(Key::Escape);
    EXPECT_FALSE(above->IsOpened());
    EXPECT_FALSE(above->Result);
    EXPECT_TRUE(below->IsOpened());
    above = Open("Message");
    Player::Press(Key::Return);
    EXPECT_FALSE(above->IsOpened());
    EXPECT_TRUE(above->Result) << "enter is the orange button";
    EXPECT_TRUE(below->IsOpened());
}

TEST_F(Keyboard, EnterPressedTwicePressesOneButton) {
    auto press = [](float picture) {
        for (auto kind : {InputEvent::Kind::KeyDown, InputEvent::Kind::KeyUp})
            Input::Inject({.kind = kind, .key = Key::Return});
        if (picture > 0) Loop::Advance(picture);
    };
    for (auto [first, second] : {std::pair{0.1f, 0.1f}, {0.f, 0.1f}, {0.1f, 1.f}}) {
        SCOPED_TRACE(second);
        auto below = Open("Message"), above = Open("Message");
        press(first), press(second);
        EXPECT_FALSE(above->IsOpened());
        EXPECT_TRUE(below->IsOpened());
        Player::Wait(0.4f), press(0.1f);
        EXPECT_FALSE(below->IsOpened());
        Player::Wait(0.4f);
    }
}

TEST_F(Keyboard, EnterBelongsToTheOrangeButtonWhateverWasClickedBefore) {
    auto dialog = Open("ExitDialog");
    Player::Down("ExitDialog/Exit");
    Player::Move({5, 5});
    Player::Up();
    Player::Press(Key::Return);
    EXPECT_FALSE(dialog->IsOpened());
    EXPECT_FALSE(Loop::Quitting());
}

TEST_F(Keyboard, APressTooManyForADialogDoesNothingToWhatItCovered) {
    for (Key first : {Key::Return, Key::Escape}) {
        auto below = Open("Message");
        for (KeyButton* key : Scenes::FindAll<KeyButton>()) key->calm = 1;
        Player::Wait(2);
        auto above = Open("Message");
        Player::Press(first);
        Player::Wait(0.5f);
        Player::Press(Key::Return);
        EXPECT_FALSE(above->IsOpened());
        EXPECT_EQ(below->IsOpened(), first == Key::Return) << "whoever went back with another key means it";
        if (below->IsOpened())
            EXPECT_TRUE(Player::Find("Message/Ok").Get<Button>().IsResting()) << "it would seem dead";
        Player::Wait(1);
        Player::Press(Key::Return);
        EXPECT_FALSE(below->IsOpened());
    }
}

TEST_F(Keyboard, WhoCouldntWaitForAResultHasntReadIt) {
    Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = Key::Escape});
    Loop::Advance(0.02f);
    KeyButton::Answer();  // it is shown in the picture in which he presses
    Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = Key::Escape});
    auto result = Open("Message");
    Player::Find("Message/Ok").Get<KeyButton>().calm = 1;
    Player::Wait(0.3f), Player::Press(Key::Return);
    EXPECT_TRUE(result->IsOpened());
    Player::Wait(1), Player::Press(Key::Return);
    EXPECT_FALSE(result->IsOpened());
}

TEST_F(Keyboard, EnterOnAndOnPaysForNothingNewOnASlowDevice) {
    auto below = Open("Message"), above = Open("Message");
    for (Button* button : Scenes::FindAll<Button>()) button->careful = true;
    Player::Wait(1);
    for (int picture = 0; picture < 30; ++picture) {  // twelve a second
        const bool isDown = picture % 6 == 0;
        Input::Inject({.kind = isDown ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = Key::Return});
        Loop::Advance(1 / 12.f);
    }
    EXPECT_FALSE(above->IsOpened());
    EXPECT_TRUE(below->IsOpened());
}

TEST_F(Keyboard, EnterThatWakesADeviceIsFollowedByOthers) {
    auto below = Open("Message"), above = Open("Message");
    for (Button* button : Scenes::FindAll<Button>()) button->careful = true;
    Player::Wait(1);
    Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = Key::Return});
    Loop::Advance(3600);
    Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = Key::Return});
    EXPECT_FALSE(above->IsOpened());
    Player::Wait(1), Player::Press(Key::Return);
    EXPECT_FALSE(below->IsOpened());
}

// A phone has a button for it, too.
TEST(KeyButtons, EveryWayBackHasItsKey) {
    const std::regex silent(
        R"x(name="(Back|Close|Return|PauseButton)"[^>]*icon="Ui/icons/(back|pause|close)"[^>]*/>)x");
    for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/content/Ui")) {
        if (file.path().extension() != ".xml") continue;
        std::smatch found;
        const std::string text = *ReadWhole(file.path());
        EXPECT_FALSE(std::regex_search(text, found, silent)) << file.path() << ": " << found[1];
    }
}

}  // namespace
