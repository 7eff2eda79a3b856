#include "game/progression/TutorialGesture.h"

#include "tests/game/ui/GameUiFixture.h"

namespace {

class TutorialGestures : public GameUiTest {};

TEST_F(TutorialGestures, AreSaidForEveryWayOfSteering) {
    for (int gesture = 0; gesture <= static_cast<int>(TutorialGestureKind::HoldRight); ++gesture)
        for (int mode = 0; mode < 8; ++mode)
            for (bool hasTouchScreen : {false, true}) {
                std::string key = TutorialGesture::TextKey(static_cast<TutorialGestureKind>(gesture),
                                                           static_cast<CarInputMode>(mode), hasTouchScreen);
                EXPECT_NE(LocalizationManager::Get(key), key);
            }
}

}  // namespace
