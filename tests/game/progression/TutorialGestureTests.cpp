#include "game/progression/TutorialGesture.h"

#include "game/frame/ResourcesManager.h"
#include "tests/game/ui/GameUiFixture.h"

namespace {

class TutorialGestures : public GameUiTest {
protected:
    static void Touch() { Player::Down(Vector2(500, 100)), Player::Up(), Player::Wait(0.02f); }
};

TEST_F(TutorialGestures, AreSaidForEveryWayOfSteering) {
    for (int gesture = 0; gesture <= static_cast<int>(TutorialGestureKind::HoldRight); ++gesture)
        for (int mode = 0; mode < 8; ++mode)
            for (auto means : {InputMeans::Fingers, InputMeans::Keyboard, InputMeans::Gamepad}) {
                std::string key = TutorialGesture::TextKey(static_cast<TutorialGestureKind>(gesture),
                                                           static_cast<CarInputMode>(mode), means);
                EXPECT_NE(LocalizationManager::Get(key), key);
            }
}

TEST_F(TutorialGestures, SpeakOfWhatThePlayerUses) {
    Touch();
    ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Race/Gesture");
    Player::Press(Key::Escape);  // a phone's back button
    EXPECT_TRUE(Player::Reads("Press the nitro button"));
    Player::Press(Key::Space);
    EXPECT_TRUE(Player::Reads("Press the up arrow for nitro"));
    Input::Inject({.kind = InputEvent::Kind::Stick, .position = {-1, 0}});
    Player::Wait(0.02f);
    EXPECT_TRUE(Player::Reads("Press A or × for nitro"));
    Touch();
    EXPECT_TRUE(Player::Reads("Press the nitro button"));
}

TEST_F(TutorialGestures, PointAtWhatStandsOnTheRightOfAWideScreen) {
    Touch();
    Window::Resize(1000, 450);
    ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Race/Gesture");
    Player::Wait(0.02f);
    SceneObject& hand = Player::Find("Hand");
    auto toTheEdge = [&] {
        Canvas::Of(hand)->Refresh();
        Player::Wait(0.02f);
        return Canvas::Of(hand)->Size().x - RectTransform::Of(hand).AnchoredPosition().x;
    };
    const float plain = toTheEdge();
    Window::Resize(1600, 450);
    EXPECT_EQ(toTheEdge(), plain);
    Window::Resize(1280, 720);
}

}  // namespace
