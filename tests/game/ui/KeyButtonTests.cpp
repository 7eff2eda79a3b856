#include "game/ui/KeyButton.h"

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

TEST_F(Keyboard, EnterBelongsToTheOrangeButtonWhateverWasClickedBefore) {
    auto dialog = Open("ExitDialog");
    Player::Down("ExitDialog/Exit");
    Player::Move({5, 5});
    Player::Up();
    Player::Press(Key::Return);
    EXPECT_FALSE(dialog->IsOpened());
    EXPECT_FALSE(Loop::Quitting());
}

}  // namespace
