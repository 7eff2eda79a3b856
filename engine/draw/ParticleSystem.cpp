#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"

namespace Engine {

ENUM_VALUES(EmitterShape, Point, Sphere, Box, Cone)
FIELDS(ParticleSystem, playsAtOnce, loops, duration, rate, burst, most, life, speed, size, spin, shape, shapeSize,
       shapeRotation, shapeAngle, gravity, drag, stretch, startColor, endColor, growth, opacity, followsObject)

namespace {

std::vector<ParticleSystem*> systems;

// Of its own, so that what is seen never changes what the game rolls.
float Chance(float from, float to) {
    static std::minstd_rand source;
    return std::uniform_real_distribution<float>(0, 1)(source) * (to - from) + from;
}
float Between(Vector2 range) { return Chance(range.x, range.y); }
Color Times(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
float Factor(const AnimationCurve& curve, float at) { return curve.keys.empty() ? 1 : curve.Evaluate(at); }

Vector3 AnyDirection() {
    float height = Chance(-1.f, 1.f), turn = Chance(0.f, 2 * Pi);
    float across = std::sqrt(std::max(0.f, 1 - height * height));
    return {across * std::cos(turn), height, across * std::sin(turn)};
}

}  // namespace

// Once a frame, when everything that may emit has moved.
struct ParticleStep {
    static void Run() {
        for (ParticleSystem* system : std::vector(systems))
            Guard([&] {
                system->AgeNew(Time::Delta());
                system->Run(Time::Delta());
                system->Show();
            });
    }
    static inline const bool installed = [] { return Loop::On(Step::Layout, "particles", Run), true; }();
};

void ParticleSystem::OnEnabled() {
    if (!mesh) mesh = New<Mesh>();
    inWorld = !followsObject;
    MeshRenderer::OnEnabled();
    systems.push_back(this);
    if (playsAtOnce) Start();
}

void ParticleSystem::OnDisabled() {
    MeshRenderer::OnDisabled();
    std::erase(systems, this);
    particles.clear();
    playing = false;
    Show();
}

template <class F>
void ParticleSystem::ForBelow(F&& call) {
    for (ParticleSystem* system : Object().FindAll<ParticleSystem>())
        if (system->IsRunning()) call(*system);
}

void ParticleSystem::Start() {
    if (playing) return;
    playing = true;
    time = due = 0;
    Emit(burst);
}

void ParticleSystem::Play() {
    ForBelow([](ParticleSystem& system) { system.Start(); });
}
void ParticleSystem::Stop() {
    ForBelow([](ParticleSystem& system) { system.playing = false; });
}
void ParticleSystem::Clear() {
    ForBelow([](ParticleSystem& system) {
        system.particles.clear();
        system.Show();
    });
}

void ParticleSystem::FastForward(float seconds) {
    ForBelow([seconds](ParticleSystem& system) {
        bool wasPlaying = system.playing;
        system.Start();
        system.Run(seconds);
        system.playing = wasPlaying && system.playing;
        system.Show();
    });
}

// A random place within the shape and the way a particle leaves it, both in the object's space.
void ParticleSystem::Aim(Vector3& place, Vector3& direction) const {
    place = Vector3(0), direction = Forward;
    switch (shape) {
        case EmitterShape::Point: break;
        case EmitterShape::Sphere:
            direction = AnyDirection();
            place = direction * shapeSize * 0.5f * std::cbrt(Chance(0.f, 1.f));
            break;
        case EmitterShape::Box:
            for (int i = 0; i < 3; ++i) place[i] = shapeSize[i] * Chance(-0.5f, 0.5f);
            break;
        case EmitterShape::Cone: {
            float turn = Chance(0.f, 2 * Pi), out = std::sqrt(Chance(0.f, 1.f));
            Vector3 across{std::cos(turn), std::sin(turn), 0};
            place = across * shapeSize * 0.5f * out;
            direction = Normalized(Forward + across * out * std::tan(shapeAngle * DegreesToRadians));
            break;
        }
    }
    Quaternion turned = Euler(shapeRotation);
    place = turned * place, direction = turned * direction;
}

void ParticleSystem::Emit(const EmitParameters& given, int count) {
    // The oldest make room: those who waited for their end would tear a hole into a trail of smoke.
    count = std::min(count, most);
    if (int room = most - Count(); count > room) particles.erase(particles.begin(), particles.begin() + count - room);
    const Matrix4& toWorld = Object().ToWorld();
    Matrix4 back = followsObject ? Inverse(toWorld) : Matrix4(1);
    for (int i = 0; i < count; ++i) {
        Particle particle{.age = given.age, .color = given.color.value_or(startColor)};
        Vector3 place, direction;
        Aim(place, direction);
        particle.position = TransformPoint(toWorld, place);
        if (given.position)
            particle.position = *given.position + (given.applyShape ? TransformDirection(toWorld, place) : Vector3(0));
        particle.velocity = given.velocity.value_or(Object().Rotation() * direction * Between(speed));
        particle.position += particle.velocity * given.age;
        if (followsObject) {
            particle.position = TransformPoint(back, particle.position);
            particle.velocity = TransformDirection(back, particle.velocity);
        }
        particle.life = std::max(given.life.value_or(Between(life)), 0.001f);
        particle.size = given.size.value_or(Between(size));
        particle.angle = Chance(0.f, 360.f);
        particle.spin = Between(spin);
        particle.seed = {Chance(0, 0.99f), Chance(0, 0.99f)};
        particles.push_back(particle);
    }
}

// What others emitted since the last picture is first seen as old as at 60 pictures a second. Moved for the whole of a
// slow device's picture, the fire of a gear shift would be over before anybody sees it.
void ParticleSystem::AgeNew(float seconds) {
    if (seconds <= 0) return;  // in a pause nothing moves
    const float older = 1 / 60.f - seconds;
    for (Particle& particle : particles)
        if (particle.isNew) particle.age += older, particle.position += particle.velocity * older;
}

// Flames live shorter than a slow device's picture: in one long step it would show all of them as they are born.
void ParticleSystem::Run(float seconds) {
    constexpr float Longest = 0.02f;
    for (; seconds > Longest; seconds -= Longest) Run(Longest);
    if (seconds <= 0) return;
    Move(seconds);
    if (!playing) return;
    time += seconds;
    due += rate * seconds;
    Emit(static_cast<int>(due));
    due -= std::floor(due);
    if (time < duration) return;
    if (loops) {
        time = duration > 0 ? std::fmod(time, duration) : 0;
        Emit(burst);
    } else
        playing = false;
}

void ParticleSystem::Move(float seconds) {
    float slower = std::exp(-drag * seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * slower - Up * (gravity * seconds);
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

// The shader turns each four corners towards the camera: Position is the middle, Normal the way that it is drawn
// longer, Uv the corner and a number that tells it from others, Uv2 size and angle.
void ParticleSystem::Show() {
    if (particles.empty() && mesh->triangles.empty()) return;
    size_t count = particles.size() * 4;
    mesh->vertices.resize(count), mesh->normals.resize(count), mesh->uv.resize(count), mesh->uv2.resize(count);
    mesh->colors.resize(count), mesh->triangles.clear();
    float largest = 0;
    for (size_t i = 0; i < particles.size(); ++i) {
        Particle& particle = particles[i];
        particle.isNew = false;
        float at = particle.age / particle.life, wide = particle.size * Factor(growth, at);
        Color color = Lerp(particle.color, Times(particle.color, endColor), at);
        color.a *= Factor(opacity, at);
        largest = std::max(largest, wide + Length(particle.velocity) * stretch);
        for (size_t corner = 0; corner < 4; ++corner) {
            size_t place = i * 4 + corner;
            mesh->vertices[place] = particle.position;
            mesh->normals[place] = particle.velocity * stretch;
            mesh->uv[place] = Vector2(corner & 1, corner >> 1) + particle.seed;
            mesh->uv2[place] = {wide, particle.angle * DegreesToRadians};
            mesh->colors[place] = Mesh::Pack(color);
        }
        auto first = static_cast<uint32_t>(i * 4);
        mesh->triangles.insert(mesh->triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
    }
    mesh->Changed();
    mesh->bounds.min -= largest, mesh->bounds.max += largest;
}

}  // namespace Engine
