#include "game/progression/TutorialGesture.h"

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

ENUM_VALUES(TutorialGestureKind, TurnLeft, TurnRight, Nitro, DriftLeft, DriftRight, HoldLeft, HoldRight)
FIELDS(TutorialGesture, gesture, sign, arrow, text, icon, hand)

namespace {

// How the hand moves, in canvas units from the lower left corner; an x below zero counts from the right edge.
struct Movement {
    const char* way;  // end of the text's key
    Vector2 from, to;
    bool isMirrored = true;  // the same on the other half for the other side
};
constexpr Movement Touch{"touch", {220, 210}, {220, 210}}, Arrows{"button", {64, 60}, {64, 60}, false},
    Tilt{"tilt", {500, 210}, {380, 210}}, Stick{"stick", {240, 150}, {150, 150}, false},
    SwipeSide{"swipe", {220, 320}, {220, 170}}, Swipe{"swipe_any", {-220, 320}, {-220, 170}, false},
    TwoButtons{"button", {-274, 56}, {-274, 56}, false}, OneButton{"button", {-186, 56}, {-186, 56}, false};

struct Way {
    const Movement &steer, &drift;
};
constexpr Way Ways[] = {{Touch, SwipeSide}, {Arrows, TwoButtons}, {Touch, Swipe}, {Arrows, OneButton},
                        {Tilt, Swipe},      {Tilt, OneButton},    {Stick, Swipe}, {Stick, OneButton}};

using enum TutorialGestureKind;

bool IsRight(TutorialGestureKind gesture) {
    return gesture == TurnRight || gesture == DriftRight || gesture == HoldRight;
}
bool IsDrift(TutorialGestureKind gesture) { return gesture == DriftLeft || gesture == DriftRight; }

const Movement& MovementOf(TutorialGestureKind gesture, CarInputMode mode) {
    const Way& way = Ways[static_cast<size_t>(mode)];
    return IsDrift(gesture) ? way.drift : way.steer;
}

// The right one of two buttons lies this far beside the left one.
float ToTheRight(const Movement& movement) { return &movement == &Arrows ? 104 : &movement == &TwoButtons ? 88 : 0; }

Vector2 PlaceOf(Vector2 point, const Movement& movement, bool isRight, float width) {
    if (point.x < 0) point.x += width;
    if (!isRight) return point;
    if (&movement == &Stick) return {2 * Stick.from.x - point.x, point.y};
    return movement.isMirrored ? Vector2{width - point.x, point.y} : point + Vector2{ToTheRight(movement), 0};
}

}  // namespace

std::string TutorialGesture::TextKey(TutorialGestureKind gesture, CarInputMode mode, InputMeans means) {
    constexpr const char* NitroTexts[] = {"tutorial_nitro", "tutorial_nitro_keys", "tutorial_nitro_pad"};  // by means
    if (gesture == Nitro) return NitroTexts[static_cast<size_t>(means)];
    std::string side = IsRight(gesture) ? "right" : "left";
    std::string way = means == InputMeans::Fingers    ? MovementOf(gesture, mode).way
                      : means == InputMeans::Keyboard ? "keys"
                      : IsDrift(gesture)              ? "pad"
                                                      : Stick.way;
    if (gesture == HoldLeft || gesture == HoldRight)
        return "tutorial_hold_" + side + (way == Touch.way ? "_touch" : "");
    return (IsDrift(gesture) ? "tutorial_drift_" : "tutorial_turn_") + side + "_" + way;
}

void TutorialGesture::OnStart() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &TutorialGesture::Show);
    Show();
}
void TutorialGesture::Show() {
    CarInputMode mode = GlobalData::GameSettings->InputMode;
    means = Input::Means();
    text->SetText(LocalizationManager::Get(TextKey(gesture, mode, means)));
    hand->SetActive(means == InputMeans::Fingers);
    const Movement& movement = MovementOf(gesture, mode);
    icon->SetSprite(means == InputMeans::Fingers && &movement == &TwoButtons ? arrow : sign);
    width = Canvas::Of(Object())->Size().x;
    const Vector2 nitroButton(width - 116, 76);
    from = to = nitroButton;
    if (gesture == Nitro) return hand->SetLocalRotation(Euler(0, 0, -90));  // from the side: its name stays readable
    from = PlaceOf(movement.from, movement, IsRight(gesture), width);
    to = PlaceOf(movement.to, movement, IsRight(gesture), width);
}

// Comes down, makes its way or stays, and is lifted.
void TutorialGesture::OnFrame() {
    constexpr float Down = 0.2f, Way = 0.7f, Rest = 0.5f, Raised = 1.3f;
    if (means != Input::Means() || width != Canvas::Of(Object())->Size().x) Show();
    time += Time::RealDelta();
    if (time > Down + Way + Rest) time = 0;
    float press = Clamp01(time / Down) - Clamp01((time - Down - Way) / Down);
    auto& rect = RectTransform::Of(*hand);
    rect.SetAnchoredPosition(Lerp(from, to, Ease::SineOut(Clamp01((time - Down) / Way))));
    rect.SetZoom(Lerp(Raised, 1.f, press));
}

}  // namespace Game
