#pragma once

#include "engine/core/Type.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

enum class KeyButtonRole {
    Confirm,  // enter and space: the orange button
    Back,     // escape, and a phone's back button
    Pause,    // these and a gamepad's Start: into a race's pause, and out of it
    Both,     // the only way on
    Go,       // enter, and a gamepad's A: before a race
};
ENUM(KeyButtonRole)

// Presses the button beside it by a key, whenever a finger could press it: so the topmost dialog answers, and what it
// covers doesn't. One press of a key does one thing, and enter pressed twice means one button. Of two ways back the
// later one in the document answers: a page within a dialog has its own, before the dialog's cross.
class KeyButton : public Component {
public:
    KeyButtonRole role = KeyButtonRole::Confirm;
    // Real seconds, from when it could first be pressed: one more enter key in them was meant for what stood here
    // before, and only dims the button. So was any escape where the way back is careful. A careful button has its own
    // time, which each such key begins anew.
    float calm = 0;

    static bool WentDown(KeyButtonRole role);       // and nothing has answered yet
    static bool IsFree(const SceneObject& object);  // nothing lies over its middle
    static void Answer();                           // for those who react without a button
    static bool HasAnswered();                      // the keys of this frame mean nothing more
    struct Silence {                                // while one lives, keys press nothing
        Silence();
        ~Silence();
        Silence(const Silence&) = delete;
    };

    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(KeyButton, Component)

private:
    bool IsPressable() const;
    bool IsTooSoon();
    bool isUnseen = true;  // as something to press
    double seenAt = 0;     // real seconds
};

}  // namespace Game
