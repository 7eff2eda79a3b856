#include <algorithm>
#include <cmath>

#include "tools/cars/Builder.h"

namespace Cars {

namespace {

// Sections from front to rear over the top: (share of the depth, height). A wing hangs upside down; a lip is a wedge
// that sinks into the paint; on a roof it is level, so that its underside doesn't show from behind.
std::vector<Vector2> SectionOf(SpoilerKind kind) {
    if (kind == SpoilerKind::Lip)
        return {{0.5f, -0.020f}, {0, 0.012f}, {-0.5f, 0.045f}, {-0.52f, 0.036f}, {-0.46f, -0.03f}};
    if (kind == SpoilerKind::Roof)
        return {{0.5f, 0},        {0.3f, 0.012f},    {-0.1f, 0.016f},  {-0.48f, 0.010f},
                {-0.5f, -0.014f}, {-0.46f, -0.016f}, {-0.1f, -0.014f}, {0.3f, -0.012f}};
    return {{0.5f, 0}, {0.3f, 0.014f}, {-0.1f, 0.018f}, {-0.5f, 0.045f}, {-0.1f, -0.006f}, {0.3f, -0.012f}};
}

// The height of a solid's surface there, 30 cm away at most.
float Surface(const Field& solid, Vector3 p) {
    float low = p.y - 0.3f, high = p.y + 0.3f;
    for (int step = 0; step < 14; ++step) {
        float y = (low + high) / 2;
        (solid({p.x, y, p.z}) < 0 ? low : high) = y;
    }
    return low;
}

// The section, drawn from the middle of the car (step 0) to the side, along what it stands on.
class SpoilerForm {
public:
    SpoilerForm(const Spoiler& of, const Shape& shape, const Field& body, const Field& cabin, int steps)
        : steps(steps),
          width(of.width * shape.half),
          z(shape.tail + of.set),
          of(of),
          shape(shape),
          body(body),
          cabin(cabin),
          section(SectionOf(of.kind)) {}

    const int steps;
    const float width, z;  // of its middle
    int Sides() const { return static_cast<int>(section.size()); }

    float Deck(float x, float at) const {
        at = std::max(at, shape.tail + Sweep(x) + 0.07f);  // level where the tail rounds off
        return Surface(body, {x, shape.size.tail, at});
    }
    float Top() const { return Deck(0, z) + of.height; }  // of a wing

    Vector3 Place(int step, int side) const {
        const float x = width * step / steps, bow = std::pow(x / width, 2.f);
        const Vector2 q = section[side % Sides()];
        const float forth = z + q.x * of.depth;
        if (of.kind == SpoilerKind::Wing) return {x, Top() + 0.015f * bow + q.y, forth + 0.06f * bow};
        if (of.kind == SpoilerKind::Roof) {
            const float falls = std::clamp(Roof(0) - Roof(x), 0.03f * bow, 0.07f);
            return {x, shape.size.height - of.height - falls + q.y, forth + 0.04f * bow};
        }
        const float at = forth + Sweep(x);
        return {x, Deck(x, at) + of.height * (1 - bow) + (q.y - 0.06f * bow), at};
    }

    Vector3 Facing(int step, int side) const {
        Vector3 along = step ? Place(std::min(step + 1, steps), side) - Place(step - 1, side) : Right;
        return Normalized(Cross(along, Place(step, side + 1) - Place(step, side)));
    }
    // Of a strip at one of its two edges: round, except where it meets the next one at an angle.
    Vector3 Normal(int step, int side, int strip) const {
        Vector3 own = Facing(step, strip),
                next = Facing(step, (side == strip ? strip + Sides() - 1 : strip + 1) % Sides());
        return Dot(own, next) > 0.9f ? Normalized(own + next) : own;
    }

private:
    float Sweep(float x) const { return shape.size.sweepRear * std::pow(x / shape.half, 2.6f); }    // of the tail
    float Roof(float x) const { return Surface(cabin, {x, shape.size.height, z + of.depth / 2}); }  // where it begins

    const Spoiler& of;
    const Shape& shape;
    const Field &body, &cabin;
    const std::vector<Vector2> section;
};

}  // namespace

void Builder::AddSpoiler() {
    const Spoiler& spoiler = source.spoiler;
    if (spoiler.kind == SpoilerKind::None) return;
    const bool isWing = spoiler.kind == SpoilerKind::Wing;
    const SpoilerForm form(spoiler, shape, bodySolid, cabinSolid, detail ? 3 : 8);
    for (int i = 0; i < form.steps; ++i)
        for (int k = 0; k < form.Sides(); ++k) {
            auto corner = [&](int step, int side) {
                return PaintedCorner{form.Place(step, side), form.Normal(step, side, k), Zone::Top};
            };
            PaintedCorner a = corner(i, k), b = corner(i + 1, k), c = corner(i + 1, k + 1), d = corner(i, k + 1);
            if (isWing) {
                Vector3 middle = (a.position + c.position) / 2.f;
                exterior.Quad(a.position, b.position, c.position, d.position, middle + form.Facing(i, k), Carbon);
                continue;
            }
            AddPainted(a, b, c);
            AddPainted(a, c, d);
        }
    if (!isWing) return;
    Vector3 end = form.Place(form.steps, 0);
    exterior.Box({form.width, end.y - 0.01f, end.z - spoiler.depth / 2}, {0.012f, 0.13f, spoiler.depth * 1.25f},
                 Carbon);
    const float x = 0.55f * form.width, deck = form.Deck(x, form.z), top = form.Top();
    exterior.Box({x, (deck + top) / 2 - 0.01f, form.z}, {0.014f, top - deck + 0.02f, 0.09f}, GlossBlack);
}

}  // namespace Cars
