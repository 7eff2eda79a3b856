#include "game/ui/SoundControllers.h"

#include <array>
#include <cmath>
#include <utility>

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/presentation/AudioController.h"

namespace Game {

ENUM_VALUES(ButtonSoundType, NONE, INACTIVE, COMMON, UPGRADE, COMPONENT_SLOT, TAB, SPECIAL)
ENUM_VALUES(SwipeType, Horizontal, Vertical, Both)
FIELDS(ButtonSoundController, soundActive, soundInctive, volume)
FIELDS(ScrollerSoundController, ignoreDeltaMoving, maxVolume)
FIELDS(SwipeSoundController, type, volume)

namespace {
constexpr const char* Tick = "UI/1345";

AudioSource* PlayClip(const std::string& id, float volume) {
    auto* audio = id.empty() || !AudioController::IsInstantiated() ? nullptr : AudioController::Instance();
    return audio ? audio->StartPlay(true, id, false, volume) : nullptr;
}
}  // namespace

// ------------------------------------------------------------------------------------------------------------- buttons

std::string ButtonSoundController::GetSoundID(ButtonSoundType type) {
    constexpr std::array<const char*, 7> Ids = {"", "UI/2790", "UI/2774", "UI/2928", "UI/1826", "UI/2911", "UI/2928"};
    return Ids[static_cast<size_t>(type)];
}

void ButtonSoundController::Play(ButtonSoundType type, float volume) { PlayClip(GetSoundID(type), volume); }

void ButtonSoundController::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left) OnSubmit();
}

void ButtonSoundController::OnSubmit() {
    auto* button = Find<Selectable>();
    bool isActive = !button || (button->IsInteractable() && !button->locked);
    Play(isActive ? soundActive : soundInctive, volume);
}

// ----------------------------------------------------------------------------------------------------------- scrolling

void ScrollerSoundController::OnLateFrame() {
    auto* view = Find<ScrollView>();
    RectTransform* content = view ? view->Content() : nullptr;
    if (!content) return;
    // A quick screen shows more pictures than it feels fingers: looked at in each of them, the list would stop and go
    // on all the time. Those of a plain one are never quite even.
    constexpr float Frame = 1 / 60.f;  // seconds
    since += Time::RealDelta();
    if (since < 0.9f * Frame) return;
    const float frames = std::exchange(since, 0.f) / Frame;
    const Vector2 moved = glm::abs(content->AnchoredPosition() - oldPosition) / frames;
    const Vector2 share = glm::abs(view->NormalizedPosition() - oldValue) / frames;
    oldPosition = content->AnchoredPosition();
    oldValue = view->NormalizedPosition();
    constexpr int Settled = 3;  // frames until its rows lie where they belong
    if (framesSeen < Settled) {
        ++framesSeen;
        return;
    }
    if (std::max(moved.x, moved.y) <= ignoreDeltaMoving) return Stop();
    constexpr float Quiet = 0.1f, Fast = 0.25f;  // of the way in a frame
    const float loudness = Lerp(Quiet, maxVolume, Clamp01(std::max(share.x, share.y) / Fast));
    if (!source) source = PlayClip(Tick, loudness);
    if (source) source->volume = loudness;
}

void ScrollerSoundController::Stop() {
    if (source) Destroy(*source);
    source = nullptr;
}

// ------------------------------------------------------------------------------------------------------------- strokes

bool SwipeSoundController::Fits(SwipeType type, Vector2 stroke) {
    const float across = std::abs(stroke.x), up = std::abs(stroke.y);
    return type == SwipeType::Both || across == up || (across > up) == (type == SwipeType::Horizontal);
}

void SwipeSoundController::OnPointerDown(const PointerEvent&) { pressed = Time::Real(); }

void SwipeSoundController::OnPointerUp(const PointerEvent& event) {
    constexpr double Quick = 0.3;  // seconds
    constexpr float Far = 60;      // canvas units
    const Canvas* canvas = Canvas::Of(Object());
    const Vector2 stroke = event.position - event.pressPosition;
    if (!canvas || Time::Real() - pressed > Quick || Length(stroke) < Far * canvas->PixelsPerUnit()) return;
    if (Fits(type, stroke)) PlayClip(Tick, volume);
}

}  // namespace Game
