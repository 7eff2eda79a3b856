#include "engine/ui/Animator.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

ENUM_VALUES(AnimatorClock, Real, Game)
ENUM_VALUES(Ease, Linear, In, Out, InOut, Step)
FIELDS(AnimatorKey, at, target, opacity, scale, x, y, turn, active, ease)
FIELDS(AnimatorCall, at, handler)
FIELDS(AnimatorState, name, loop, length, next, key, call)
FIELDS(AnimatorChange, from, to, when, is)
FIELDS(Animator, clock, start, state, change)
HANDLERS(Animator, Play)

// All enabled animators, in the order in which they were enabled.
class Animators {
public:
    static void Step() {
        auto now = all;
        for (auto& animator : now)
            if (animator && animator->IsRunning())
                Guard([&] {
                    animator->Step(animator->clock == AnimatorClock::Real ? Time::RealDelta() : Time::Delta());
                });
        std::erase_if(all, [](auto& animator) { return !animator || !animator->playing; });
    }
    static void Add(Animator& animator) {
        if (std::find(all.begin(), all.end(), Ref<Animator>(animator)) == all.end()) all.push_back(animator);
    }

private:
    static inline std::vector<Ref<Animator>> all;
};

namespace {
const bool steps = [] { return Loop::On(Step::Animators, "animators", Animators::Step), true; }();

float Eased(Ease ease, float t) {
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::In: return t * t * t;
        case Ease::Out: return 1 - (1 - t) * (1 - t) * (1 - t);
        case Ease::InOut: return t < 0.5f ? 4 * t * t * t : 1 - std::pow(2 - 2 * t, 3.f) / 2;
        case Ease::Step: return t < 1 ? 0 : 1;
    }
    return t;
}

CanvasGroup& GroupOf(SceneObject& object) {
    auto* group = object.Find<CanvasGroup>();
    return group ? *group : object.Add<CanvasGroup>();
}

}  // namespace

float AnimatorState::Duration() const {
    float last = length;
    for (auto& one : key) last = std::max(last, length > 0 ? 0 : one.at);
    for (auto& one : call) last = std::max(last, length > 0 ? 0 : one.at);
    return last;
}

const AnimatorState* Animator::StateOf(const std::string& name) const {
    for (auto& one : state)
        if (one.name == name) return &one;
    return nullptr;
}

bool Animator::Has(const std::string& name) const { return StateOf(name); }
float Animator::Duration(const std::string& name) const { return Has(name) ? StateOf(name)->Duration() : 0; }
int Animator::GetInteger(const std::string& parameter) const {
    auto known = parameters.find(parameter);
    return known == parameters.end() ? 0 : known->second;
}

// Later a key without a target is one whose target was destroyed.
void Animator::OnCreated() {
    for (auto& one : state)
        for (auto& key : one.key)
            if (!key.target) key.target = Object();
}

void Animator::OnEnabled() {
    if (start != "none" && !state.empty()) Play(start.empty() ? state.front().name : start);
    CheckChanges();
}

void Animator::Play(const std::string& name) {
    const AnimatorState* clip = StateOf(name);
    if (!clip) return Log::Warning("the animator of \"" + Name() + "\" has no state \"" + name + "\"");
    current = name;
    time = 0;
    playing = true;
    Animators::Add(*this);
    Apply(*clip, -1, 0);
}

void Animator::SetInteger(const std::string& parameter, int value) {
    parameters[parameter] = value;
    if (IsRunning()) CheckChanges();
}

void Animator::CheckChanges() {
    for (auto& one : change)
        if ((one.from.empty() || one.from == current) && one.to != current && GetInteger(one.when) == one.is &&
            parameters.contains(one.when))
            return Play(one.to);
}

void Animator::Step(float seconds) {
    const AnimatorState* clip = playing ? StateOf(current) : nullptr;
    if (!clip) return;
    float end = clip->Duration(), from = time;
    time = std::min(time + seconds, end);
    Ref<Animator> self = this;
    std::string before = current;
    float reached = time;
    Apply(*clip, from, reached);
    // A call of the clip may have destroyed this animator or started another state.
    if (!self || current != before || time != reached || time < end) return;
    if (clip->loop && end > 0) {
        time = 0;
        Apply(*clip, -1, 0);
    } else {
        playing = false;
        if (!clip->next.empty()) Play(clip->next);
    }
}

// Sets what the keys say for the time `to`, then calls whoever is due after `from`.
void Animator::Apply(const AnimatorState& clip, float from, float to) {
    std::vector<SceneObject*> done;
    for (size_t i = 0; i < clip.key.size(); ++i) {
        SceneObject* object = clip.key[i].target.Get();
        if (!object || std::find(done.begin(), done.end(), object) != done.end()) continue;
        done.push_back(object);
        Follow(clip, *object, i, to);
    }
    std::vector<Action> due;
    for (auto& one : clip.call)
        if (one.at > from && one.at <= to) due.push_back(one.handler);
    for (auto& one : due) one(*this);
}

void Animator::Follow(const AnimatorState& clip, SceneObject& object, size_t first, float at) {
    // The value of one property between the keys that name it.
    auto value = [&](float AnimatorKey::* property) -> std::optional<float> {
        const AnimatorKey *before = nullptr, *after = nullptr;
        for (size_t i = first; i < clip.key.size(); ++i) {
            auto& key = clip.key[i];
            if (key.target.Get() != &object || std::isnan(key.*property)) continue;
            if (key.at <= at)
                before = &key;
            else if (!after)
                after = &key;
        }
        if (!before && !after) return {};
        if (!before || !after) return (before ? before : after)->*property;
        float t = Eased(after->ease, (at - before->at) / (after->at - before->at));
        return before->*property + (after->*property - before->*property) * t;
    };
    for (size_t i = first; i < clip.key.size(); ++i) {
        auto& key = clip.key[i];
        if (key.target.Get() == &object && key.at <= at && !key.active.empty()) object.SetActive(key.active == "true");
    }
    if (auto opacity = value(&AnimatorKey::opacity)) GroupOf(object).SetAlpha(*opacity);
    if (auto scale = value(&AnimatorKey::scale)) {
        if (auto* rect = object.Find<RectTransform>())
            rect->SetZoom(*scale);
        else
            object.SetLocalScale(Vector3(*scale));
    }
    if (auto turn = value(&AnimatorKey::turn)) object.SetLocalEuler({0, 0, *turn});
    auto x = value(&AnimatorKey::x), y = value(&AnimatorKey::y);
    if (!x && !y) return;
    auto known = std::find_if(moved.begin(), moved.end(), [&](auto& one) { return one.object.Get() == &object; });
    if (known == moved.end()) known = moved.insert(known, {object});
    Vector2 by(x.value_or(0), y.value_or(0));
    object.SetLocalPosition(object.LocalPosition() + Vector3(by - known->by, 0));
    known->by = by;
}

}  // namespace Engine
