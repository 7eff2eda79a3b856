#pragma once

#include <optional>

#include "engine/core/AnimationCurve.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/MeshRenderer.h"

namespace Engine {

enum class EmitterShape { Point, Sphere, Box, Cone };  // cone: along the forward axis
ENUM(EmitterShape)

// What a single emission decides itself; everything that is not given comes from the emitter.
struct EmitParameters {
    std::optional<Vector3> position, velocity;  // in the world
    std::optional<float> size, life;
    std::optional<Color> color;
    float age = 0;            // seconds that it has been on its way
    bool applyShape = false;  // a given position is the middle of the shape, not the place itself
};

// Smoke, sparks, flames: many small pictures that face the camera. Pairs are the least and the most of a random
// choice. Play, Stop, Clear and FastForward also reach the systems below the object.
class ParticleSystem : public MeshRenderer {
public:
    bool playsAtOnce = true, loops = true;
    float duration = 5;                                             // seconds of one run
    float rate = 10;                                                // particles a second
    int burst = 0;                                                  // particles at the start of each run
    int most = 500;                                                 // alive at once; the oldest make room
    Vector2 life{1, 1}, speed{1, 1}, size{0.2f, 0.2f}, spin{0, 0};  // seconds, m/s, metres, degrees a second
    EmitterShape shape = EmitterShape::Point;
    Vector3 shapeSize{0}, shapeRotation{0};  // metres in each direction; degrees
    float shapeAngle = 20;                   // half the opening of a cone, degrees
    float gravity = 0, drag = 0;             // m/s² downwards; share of the speed lost in a second
    float stretch = 0;                       // seconds of its way by which a particle is drawn longer
    Color startColor{1, 1, 1};
    Color endColor{1, 1, 1};         // times the start colour, at the end of the life
    AnimationCurve growth, opacity;  // factors over the life, 0 to 1; without keys 1
    bool followsObject = false;      // particles move with the object instead of staying behind

    void Play();
    void Stop();   // those alive live on
    void Clear();  // removes those alive
    bool IsPlaying() const { return playing; }
    int Count() const { return static_cast<int>(particles.size()); }
    void FastForward(float seconds);  // as if it had played so long

    void Emit(int count) { Emit({}, count); }
    void Emit(const EmitParameters& parameters, int count);

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(ParticleSystem, MeshRenderer)

private:
    friend struct ParticleStep;
    struct Particle {
        Vector3 position, velocity;
        float age, life, size, angle, spin;
        Color color;
        Vector2 seed;
        bool isNew = true;  // not seen yet
    };
    template <class F>
    void ForBelow(F&& call);
    void Start();
    void AgeNew(float seconds);
    void Run(float seconds);   // emits and moves
    void Move(float seconds);  // only moves
    void Show();
    void Aim(Vector3& place, Vector3& direction) const;
    std::vector<Particle> particles;
    float time = 0, due = 0;  // seconds of this run; particles not yet emitted
    bool playing = false;
};

}  // namespace Engine
