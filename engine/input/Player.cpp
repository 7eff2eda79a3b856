#include "engine/input/Player.h"

#include <stdexcept>

#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

namespace {

Vector2 pointer{0};

// Several may have the first name, and only one of them the rest below it.
SceneObject* LookIn(const std::vector<SceneObject*>& objects, std::string_view path) {
    const size_t end = path.find('/');
    for (SceneObject* object : objects) {
        if (!object->IsActive()) continue;
        if (object->name == path.substr(0, end)) {
            if (end == path.npos) return object;
            if (SceneObject* found = LookIn(object->Children(), path.substr(end + 1))) return found;
        }
        if (SceneObject* found = LookIn(object->Children(), path)) return found;
    }
    return nullptr;
}

SceneObject* Look(std::string_view path) {
    for (auto& scene : Scenes::All())
        if (SceneObject* found = LookIn(scene->Roots(), path)) return found;
    return nullptr;
}

using Did = InputEvent::Kind;

void Finger(Did kind) {
    Input::Inject({.kind = kind, .finger = 1, .position = pointer});
    Loop::Advance(Player::frame);
}

std::string PathOf(const SceneObject* object) {
    return object ? (object->Parent() ? PathOf(object->Parent()) + "/" : "") + object->name : "nothing";
}

}  // namespace

SceneObject& Player::Find(const std::string& path) {
    SceneObject* found = Look(path);
    if (!found) throw std::runtime_error("there is no active \"" + path + "\"");
    return *found;
}

bool Player::Sees(const std::string& path) { return Look(path); }

bool Player::Reads(const std::string& text) {
    for (Label* label : Scenes::FindAll<Label>())
        if (label->GetText().find(text) != std::string::npos) return true;
    return false;
}

Vector2 Player::PlaceOf(const std::string& path) { return RectTransform::Of(Find(path)).ScreenRect().Centre(); }

void Player::Down(const std::string& path) {
    SceneObject& wanted = Find(path);
    pointer = PlaceOf(path);
    if (!IsOver(pointer, wanted))
        throw std::runtime_error("\"" + path + "\" can't be pressed: a finger there meets " +
                                 PathOf(Canvas::AnyObjectAt(pointer)));
    PointerRouter::ForgetClick();  // he looks where he presses
    Finger(Did::FingerDown);
}

void Player::Down(Vector2 pixel) {
    pointer = pixel;
    Finger(Did::FingerDown);
}

void Player::Move(Vector2 pixel) {
    pointer = pixel;
    Finger(Did::FingerMove);
}

void Player::Up() { Finger(Did::FingerUp); }

void Player::Wait(float seconds) {
    for (float left = seconds; left > frame / 2; left -= frame) Loop::Advance(frame);
}

void Player::Press(const std::string& path) {
    Down(path);
    Wait(frame);
    Up();
}

void Player::Drag(const std::string& path, Vector2 by, float seconds) {
    Down(path);
    Vector2 from = pointer, way = by * Canvas::Of(Find(path))->PixelsPerUnit();
    int frames = std::max(1, static_cast<int>(seconds / frame));
    for (int i = 1; i <= frames; ++i) Move(from + way * (static_cast<float>(i) / frames));
    Up();
}

void Player::Write(const std::string& text) {
    Input::Inject({.kind = Did::Text, .text = text});
    Loop::Advance(frame);
}

void Player::Press(Key key) {
    Input::Inject({.kind = Did::KeyDown, .key = key});
    Loop::Advance(frame);
    Input::Inject({.kind = Did::KeyUp, .key = key});
    Loop::Advance(frame);
}

}  // namespace Engine
