#pragma once

#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/data/GameSettings.h"

namespace Engine {
class Image;
class Label;
class Sprite;
}  // namespace Engine

namespace Game {

enum class TutorialGestureKind { TurnLeft, TurnRight, Nitro, DriftLeft, DriftRight, HoldLeft, HoldRight };
ENUM(TutorialGestureKind)

// Tells how to do what a hint of the first race asks for: in words, and by a hand that makes the movement where the
// player has to make it. Both go by his way of steering; for who uses keys or a gamepad it names those.
class TutorialGesture : public Component {
public:
    TutorialGestureKind gesture = TutorialGestureKind::Nitro;
    Ptr<Sprite> sign;
    Ptr<Sprite> arrow;  // instead, where each side has a button for drifting: it bears one
    Ref<Label> text;
    Ref<Image> icon;
    Ref<SceneObject> hand;

    static std::string TextKey(TutorialGestureKind gesture, CarInputMode mode, InputMeans means);

    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(TutorialGesture, Component)

private:
    void Show();                             // as the settings are: they can be changed in the pause
    InputMeans means = InputMeans::Fingers;  // what it speaks of
    float time = 0;                          // of the movement, in real seconds: the race stands still meanwhile
    float width = 0;                         // of the screen that the movement is for, in canvas units
    Vector2 from{0}, to{0};
};

}  // namespace Game
