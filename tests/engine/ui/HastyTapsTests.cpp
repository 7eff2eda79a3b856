#include "engine/ui/HastyTaps.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "tests/engine/ui/WidgetTest.h"
#include "tests/support/Player.h"

using namespace Engine;

namespace {

class HastyTapsTest : public WidgetTest {
protected:
    static std::string ButtonOf(const std::string& name, const std::string& more) {
        return "<use template='Ui/Elements/Button' name='" + name + "' click='Say(" + name + ")' " + more + "/>";
    }
    // A careful button in the middle, and dialogs over it whose own buttons lie there, too.
    static void MakeCovered(int dialogs, const std::string& more = "", int width = 148) {
        std::string all = "<object rect='fill'><Image/></object>" +
                          ButtonOf("Below", Format("careful='true' rect='centre {0} 44'", width)) + more;
        for (int i = 0; i < dialogs; ++i)
            all +=
                "<object name='Dialog' rect='fill'><Image/><SayHolder/>"
                "<use template='Ui/Elements/Button' name='Ok' rect='centre 148 44' click='SayHolder.Close'/></object>";
        Make(all);
        Player::Wait(1);
    }
    static void Press(Vector2 place, float seconds = 0.02f) {
        Player::Down(place), Player::Wait(seconds), Player::Up();
    }
    // As a child's finger does it, 4 mm to this side and to the other one.
    void Tap(float pause, float below = 0) {
        side = -side;
        Player::Wait(pause), Press({640 + side, 360 - below});
    }
    static Selectable::State Look() { return Player::Find("Below").Get<Button>().CurrentState(); }

private:
    float side = 35;
};

TEST_F(HastyTapsTest, PressNoCarefulButtonUntilHeHasPaused) {
    MakeCovered(2);
    Tap(0), Tap(0.36f);
    EXPECT_FALSE(Player::Sees("Dialog"));
    Tap(0.36f), Tap(0.5f);
    EXPECT_EQ(Take(), Told{});
    EXPECT_EQ(Look(), Selectable::State::Disabled) << "or it would seem dead";
    Player::Wait(0.75f);
    EXPECT_EQ(Look(), Selectable::State::Normal);
    Tap(0);  // has looked
    EXPECT_EQ(Take(), Told{"Below"});
    Tap(0.2f);  // buys one more
    EXPECT_EQ(Take(), Told{"Below"});
}

TEST_F(HastyTapsTest, PressWhatIsNotCarefulOrWasThereToBeChosen) {
    const std::string other = ButtonOf("Other", "rect='centre 148 44 0 -50' careful='true'");
    Make(ButtonOf("One", "rect='centre 148 44'") + other);
    Tap(1), Tap(0.36f), Tap(0.36f, 64);
    EXPECT_EQ(Take(), (Told{"One", "One", "Other"}));
}

TEST_F(HastyTapsTest, AreKnownHoweverHeTaps) {
    MakeCovered(1);
    Tap(0), Tap(0.36f, -32), Tap(0.36f);  // misses it first
    for (int i = 0; i < 20; ++i) Tap(0.4f);
    EXPECT_EQ(Take(), Told{}) << "however long he goes on";
}

TEST_F(HastyTapsTest, ArentThoseOfWhoHasMissedTheButton) {
    MakeCovered(0);
    Tap(0, -32), Tap(0.36f);
    EXPECT_EQ(Take(), Told{"Below"});
    Player::Find("Below").SetActive(false);
    Tap(1), Tap(0.36f);
    Player::Find("Root").FindChild("Below")->SetActive(true);
    Tap(0.36f);
    EXPECT_EQ(Take(), Told{}) << "it wasn't there when he began";
    SceneObject& below = Player::Find("Below");
    below.SetActive(false);
    Player::Wait(1), Player::Down(Vector2(640, 360));
    below.SetActive(true);
    Player::Wait(0.3f), Player::Up(), Tap(0.36f);
    EXPECT_EQ(Take(), Told{}) << "nor when a thumb came down that steered until the line";
}

TEST_F(HastyTapsTest, OfTwoThumbsMeetWhatStays) {
    MakeCovered(2, ButtonOf("Left", "rect='left 148 44 50'"));
    for (int i = 0; i < 8; ++i) Press({i % 2 ? 150.f : 640.f, 360}), Player::Wait(0.4f);
    EXPECT_FALSE(Player::Sees("Dialog"));
    EXPECT_EQ(Take(), Told(3, "Left"));
}

TEST_F(HastyTapsTest, ArentThoseOfWhoBuysOneThingAfterTheOther) {
    MakeCovered(1, ButtonOf("Left", "rect='left 148 44 50'"));
    for (float x : {640.f, 150.f, 640.f}) Press({x, 360}), Player::Wait(0.4f);
    EXPECT_EQ(Take(), (Told{"Left", "Below"})) << "he has chosen the next one in between";
}

TEST_F(HastyTapsTest, OfASlowFingerThatRestsLongerThanItIsAway) {
    MakeCovered(2);
    for (int i = 0; i < 5; ++i) Press({640, 360}, 0.5f), Player::Wait(0.35f);
    EXPECT_FALSE(Player::Sees("Dialog"));
    EXPECT_EQ(Take(), Told{});
    Press({640, 360}, 0.7f), Player::Wait(0.3f);
    EXPECT_EQ(Look(), Selectable::State::Disabled) << "he would go unheard";
}

TEST_F(HastyTapsTest, ElsewhereOnADimButtonAreAsHasty) {
    MakeCovered(1, "", 480);
    Tap(0), Tap(0.36f);
    Player::Wait(0.36f), Press({850, 360});
    EXPECT_EQ(Take(), Told{});
}

TEST_F(HastyTapsTest, OfAMouseEndWhereItMovesOn) {
    MakeCovered(2);
    auto click = [](float x) {
        Player::Wait(0.4f);
        for (auto kind : {InputEvent::Kind::MouseMove, InputEvent::Kind::MouseDown, InputEvent::Kind::MouseUp})
            Input::Inject({.kind = kind, .position = {x, 360}}), Player::Wait(0.02f);
    };
    click(610), click(615), click(605);
    EXPECT_EQ(Take(), Told{});
    click(670);
    EXPECT_EQ(Take(), Told{"Below"});
    Player::Wait(1), Player::Find("Below").Get<Button>().Rest(2);  // a key came too soon
    click(640);
    EXPECT_EQ(Take(), Told{"Below"});
}

}  // namespace
