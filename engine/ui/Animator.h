#pragma once

#include <limits>

#include "engine/core/AnimationCurve.h"
#include "engine/core/ValueTypes.h"
#include "engine/scene/Action.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class AnimatorClock { Real, Game };  // real: goes on while the game is paused
ENUM(AnimatorClock)
enum class Ease { Linear, In, Out, InOut, Step };  // cubic; the way to this key
ENUM(Ease)

// Named states of what stands below it, each a clip of keys:
//
//     <Animator>
//       <state name="Show">
//         <key at="0" target="Body" opacity="0" scale="0.96"/>
//         <key at="0.2" target="Body" opacity="1" scale="1" ease="Out"/>
//         <call at="0.2" handler="MessageDialogController.OnShow"/>
//       </state>
//       <change to="Hide" when="visible" is="0"/>
//     </Animator>
//
// What a key does not name stays as it is. A key without target is of the animator's own object. Opacity needs no
// group: one is added. Scale of a UI object is about its middle and moves nothing else. x and y count from
// where the object stands by itself. Each time it is enabled it starts in its first state, unless `start` names another
// or is "none".
struct AnimatorKey {
    static constexpr float Unset = std::numeric_limits<float>::quiet_NaN();
    float at = 0;  // seconds from the beginning of the clip
    Ref<SceneObject> target;
    float opacity = Unset, scale = Unset, x = Unset, y = Unset, turn = Unset;  // turn: degrees about z
    std::string active;                                                        // "true" or "false" from this time on
    Ease ease = Ease::Linear;
    TYPE(AnimatorKey)
};
struct AnimatorCall {
    float at = 0;
    Action handler;
    TYPE(AnimatorCall)
};
struct AnimatorState {
    std::string name;
    bool loop = false;
    float length = 0;  // 0: up to the last key or call
    std::string next;  // the state that follows by itself
    List<AnimatorKey> key;
    List<AnimatorCall> call;
    float Duration() const;
    TYPE(AnimatorState)
};
struct AnimatorChange {
    std::string from;  // empty: from any state
    std::string to, when;
    int is = 1;  // the value of the parameter; 0 and 1 for bool
    TYPE(AnimatorChange)
};

class Animator : public Component {
public:
    AnimatorClock clock = AnimatorClock::Real;
    std::string start;
    List<AnimatorState> state;
    List<AnimatorChange> change;

    void Play(const std::string& name);  // from its beginning, at once; a warning when there is no such state
    bool Has(const std::string& name) const;
    void SetInteger(const std::string& parameter, int value);
    void SetBool(const std::string& parameter, bool value) { SetInteger(parameter, value); }
    int GetInteger(const std::string& parameter) const;
    const std::string& Current() const { return current; }  // the state that plays, or played last
    bool IsPlaying() const { return playing; }
    float Duration(const std::string& name) const;  // 0 when there is no such state

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(Animator, Component)

private:
    friend class Animators;
    const AnimatorState* StateOf(const std::string& name) const;
    void Step(float seconds);
    void Apply(const AnimatorState& clip, float from, float to);
    void Follow(const AnimatorState& clip, SceneObject& object, size_t first, float time);
    void CheckChanges();
    struct Moved {  // how far the clips have moved an object so far
        Ref<SceneObject> object;
        Vector2 by{0};
    };
    std::vector<Moved> moved;
    std::map<std::string, int> parameters;
    std::string current;
    float time = 0;
    bool playing = false;
};

}  // namespace Engine
