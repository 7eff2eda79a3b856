#include <algorithm>
#include <cmath>

#include "tools/cars/Builder.h"

// What is bolted onto a car: floor, lips, mirrors, exhausts, and what can be seen through the windows.
namespace Cars {

void Builder::AddUnderside() {
    const Proportions& s = shape.size;
    const auto& lines = bodyLoft.lines;
    auto isAt = [](Vector3 p, float axle, float radius) {  // as long as the tyre is at this height
        float up = radius - p.y;
        return std::fabs(p.z - axle) < std::sqrt(std::max(radius * radius - up * up, 0.f)) + 0.03f;
    };
    const float into = detail ? 0.04f : 0.01f;  // the body, whose edge has more corners
    auto reach = [&](Vector3 p) {
        bool front = isAt(p, shape.frontAxle, s.tyreFront), rear = isAt(p, shape.rearAxle, s.tyreRear);
        float limit = front ? shape.half - s.tyreWidthFront - 0.06f : rear ? shape.half - s.tyreWidthRear - 0.06f : 9;
        return Vector3(std::min(p.x, limit), p.y + into, p.z);
    };
    const float between = shape.frontAxle - std::max(s.tyreFront, s.tyreRear) - 0.05f;  // of the wheels
    Vector3 last = reach(lines[0][0]);
    for (size_t i = 1; i < lines.size(); ++i) {
        Vector3 a = last, b = reach(lines[i][0]);
        // Long strips do where it is straight, and none along nose and tail.
        const float least = std::max(std::fabs(a.z), std::fabs(b.z)) < between ? 0.5f : 0.03f;
        if (std::fabs(b.z - a.z) < least && i + 1 < lines.size()) continue;
        last = b;
        for (float share : {0.75f, 0.5f, 0.f}) {
            const float inner = share * shape.half;
            // Only behind is the middle lower.
            if (share > 0 && (std::min(a.z, b.z) > shape.rearAxle - 0.1f || std::max(a.x, b.x) <= inner)) continue;
            auto inwards = [&](Vector3 p) {
                if (p.x <= inner) return p;  // as it is for the next strip, or a crack would open between them
                Vector3 next(inner, p.y, p.z);
                next.y = std::min(p.y, shape.Floor(next) + 0.01f);
                return next;
            };
            Vector3 c = inwards(a), d = inwards(b);
            exterior.Quad(a, b, d, c, a - Up, Shadow, 0.4f);
            a = c;
            b = d;
        }
    }
    if (!detail) {  // above it, or the road would be seen through the gaps beside pipes
        const float side = shape.half - s.tyreWidthRear - 0.06f, back = shape.tail + 0.2f;
        const float high = shape.Floor({shape.half, 0, back}) + 0.01f, low = s.clearance + 0.01f;
        exterior.Quad({0, high, back}, {0.7f * shape.half, high, back}, {side, low, shape.rearAxle},
                      {0, low, shape.rearAxle}, {0, 0, back}, Shadow, 0.4f);
    }

    AddLip(shape.frontAxle + s.tyreFront + 0.045f, shape.nose, source.splitter, 0.014f, source.fins ? Alloy : Plastic);
    AddLip(shape.rearAxle + s.tyreRear + 0.045f, shape.frontAxle - s.tyreFront - 0.045f, 0.016f, 0.035f, Plastic);
}

// A black lip that stands out along the lower border of the body, between two z.
void Builder::AddLip(float from, float to, float width, float thick, int edge) {
    const auto& lines = bodyLoft.lines;
    for (size_t i = 0; i + 1 < lines.size(); ++i) {
        Vector3 ends[2] = {lines[i][1], lines[i + 1][1]}, out[2], outer[2];
        float low = std::min(ends[0].z, ends[1].z), high = std::max(ends[0].z, ends[1].z);
        if (high <= from || low >= to) continue;
        Vector3 way = ends[1] - ends[0];
        for (Vector3& p : ends)
            if (p.z < from || p.z > to) p += way * ((std::clamp(p.z, from, to) - p.z) / way.z);
        for (int k : {0, 1}) {
            Vector3 n = Gradient(bodySolid, ends[k]);
            out[k] = Normalized({ends[k].x < 1e-4f ? 0 : n.x, 0, n.z});
            outer[k] = ends[k] + out[k] * width - Up * 0.005f;
        }
        Vector3 down = -Up * thick, up = Up * 0.012f;
        auto band = [&](Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 first, Vector3 second, float light,
                        int swatch = Plastic) {
            Vector2 colour = Writer::Swatch(swatch);
            uint32_t p = exterior.Add(a, first, colour, light), q = exterior.Add(b, second, colour, light);
            uint32_t r = exterior.Add(c, second, colour, light), t = exterior.Add(d, first, colour, light);
            exterior.Triangle(p, q, r);
            exterior.Triangle(p, r, t);
        };
        band(ends[0] + up, ends[1] + up, outer[1], outer[0], Up, Up, 1);
        band(outer[0], outer[1], outer[1] + down, outer[0] + down, out[0], out[1], 0.8f, edge);
        band(outer[0] + down, outer[1] + down, ends[1] + down, ends[0] + down, -Up, -Up, 0.5f);
    }
}

// A rounded shell in the paint's colour on a short arm.
void Builder::AddMirror() {
    float z = shape.windscreen - 0.42f, y = shape.size.belt + 0.115f;
    auto outermost = [&](float height) {
        float x = shape.half + 0.2f;
        while (x > 0 && std::min(shape.Body({x, height, z}), shape.Cabin({x, height, z})) > 0) x -= 0.005f;
        return x;
    };
    Vector3 centre(std::max(outermost(y - 0.06f) + 0.15f, shape.half - 0.01f), y, z), radius(0.115f, 0.062f, 0.085f);
    // The paint closes behind the widest place, around a small glass.
    const int around = detail ? 6 : 12, rings = detail ? 3 : 7;
    auto shell = [&](int i, int ring) {
        float a = 2 * Pi * i / around, b = 0.7f * Pi * ring / rings;
        auto ball = [a, b](float round) {
            auto soft = [round](float v) { return std::copysign(std::pow(std::fabs(v), round), v); };
            return Vector3(soft(std::cos(a)) * std::sin(b), soft(std::sin(a)) * std::sin(b), std::cos(b));
        };
        constexpr float round = 0.7f, back = 0.05f;  // its outer end
        Vector3 d = ball(round), out = ball(2 - round) / radius;
        out.x += out.z * back / radius.x;
        return PaintedCorner{centre + d * radius - Forward * (back * d.x), Normalized(out), Zone::Side};
    };
    for (int i = 0; i < around; ++i) {
        for (int ring = 0; ring < rings; ++ring) {
            AddPainted(shell(i, ring), shell(i + 1, ring), shell(i + 1, ring + 1));
            AddPainted(shell(i, ring), shell(i + 1, ring + 1), shell(i, ring + 1));
        }
        Vector3 a = shell(i, rings).position, b = shell(i + 1, rings).position;
        Vector3 middle = centre + Vector3(0, 0, std::cos(0.7f * Pi) * radius.z);  // the glass is flat
        exterior.Quad(a, b, middle, middle, centre - Forward, Mirror);
    }
    const float below = shape.edge.At(z) + 0.005f;  // the window
    const Vector3 foot(outermost(below) - 0.005f, below, z), arm = centre - Up * 0.045f - foot;
    exterior.Box(foot + arm / 2.f, {Length(arm), 0.026f, 0.05f}, GlossBlack,
                 AngleAxis(std::atan2(arm.y, arm.x) * RadiansToDegrees, Forward));
}

void Builder::AddDetails() {
    AddMirror();
    for (Vector2 exhaust : source.exhausts) AddExhaust(exhaust);
    Vector3 handle(0, std::min(shape.size.belt - 0.13f, shape.crease.At(0) + 0.09f), source.doorRear + 0.17f);
    handle = OnSkin(bodySolid, {shape.width.At(handle.z), handle.y, handle.z});
    exterior.Box(handle, {0.022f, 0.024f, 0.16f}, GlossBlack);
}

// A pipe that comes out through the bumper must not show paint inside.
void Builder::CutExhausts() {
    for (Vector2 place : source.exhausts) {
        // Where the lower edge rises to the corner, only a thorn would be left beside the pipe.
        const float beside = 4.5f * source.exhaust;
        auto edge = [this](float x) { return shape.Floor({x, 0, shape.tail}); };
        const float reach = edge(place.x + beside) > edge(0) + 0.02f ? beside : 0;
        Field pipe = [=, this](Vector3 p) {
            Vector2 nearest(std::clamp(p.x, place.x, place.x + reach), place.y);
            float way = Distance(Vector2(p.x, p.y), nearest) - source.exhaust * 0.94f;
            return p.z > shape.rearAxle ? 1.f : way;
        };
        body = Split(Refine(body, pipe, bodySolid, 0.07f, 0.15f), pipe, bodySolid).outside;
    }
}

// Pipes end just behind the bumper above them.
Vector3 Builder::Mouth(Vector2 exhaust) const {
    Vector3 mouth(exhaust.x, exhaust.y, shape.tail);
    while (mouth.z < shape.rearAxle && shape.Body(mouth + Up * source.exhaust) > 0) mouth.z += 0.005f;
    return mouth - Forward * 0.03f;
}

bool Builder::IsBeforePipe(Vector2 low, Vector2 high) const {
    const Vector2 radius(source.exhaust);
    return std::ranges::any_of(source.exhausts, [&](Vector2 pipe) {
        return glm::all(glm::greaterThan(pipe, low - radius)) && glm::all(glm::lessThan(pipe, high + radius));
    });
}

void Builder::AddExhaust(Vector2 place) {
    const Vector3 mouth = Mouth(place);
    const float wide = source.exhaust, narrow = wide * 0.82f, deep = detail ? 0.01f : 0.10f;
    const int sides = detail ? 8 : 16;
    Vector3 start = mouth + Forward * 0.16f;  // within the car, or the pipe would hang in the air
    while (start.z < shape.rearAxle && shape.Floor(start) > place.y - wide) start.z += 0.02f;
    const Vector3 tip = mouth + Forward * 0.12f;
    if (!detail) exterior.Tube(start, tip, narrow, 6, Shadow, false);
    exterior.Tube(tip, mouth, wide, sides, Chrome, false);
    for (int i = 0; i < sides; ++i) {
        auto rim = [&](int k, float radius, float depth) {
            float a = 2 * Pi * k / sides;
            return mouth + Vector3(std::cos(a) * radius, std::sin(a) * radius, depth);
        };
        exterior.Quad(rim(i, wide, 0), rim(i + 1, wide, 0), rim(i + 1, narrow, 0), rim(i, narrow, 0), mouth - Forward,
                      Chrome);
        if (!detail)
            exterior.Quad(rim(i, narrow, 0), rim(i + 1, narrow, 0), rim(i + 1, narrow, deep), rim(i, narrow, deep),
                          mouth + Forward * 0.05f, Shadow);
        exterior.Quad(rim(i, narrow, deep), rim(i + 1, narrow, deep), mouth + Forward * deep, mouth + Forward * deep,
                      mouth - Forward, Shadow, 0.3f);
    }
}

// On the tail, with a dark holder behind it.
void Builder::AddPlate() {
    Vector3 at = OnSkin(bodySolid, {0, source.plate, shape.tail});
    Vector3 out = Normalized(Gradient(bodySolid, at));
    out = Normalized({0, std::clamp(out.y, -0.35f, 0.35f), out.z});
    plateRotation = LookRotation(out);
    platePosition = at + out * 0.032f;
    exterior.Box(at + out * 0.012f + plateRotation * Vector3(0.0925f, 0, 0), {0.185f, 0.185f, 0.028f}, GlossBlack,
                 plateRotation);
}

void Builder::AddInterior() {
    const Proportions& s = shape.size;
    float floor = s.clearance + 0.12f, low = s.belt - 0.10f;
    float front = shape.windscreen - 0.06f, back = shape.rearWindow + 0.12f, side = s.cabinWidth * shape.half - 0.03f;
    const float behind = std::max(floor, shape.Floor({side, 0, back}) + 0.03f);  // above the raised underside
    // A tub: what the road would otherwise shine through.
    Vector3 middle(0, s.belt, 0);
    interior.Quad(Vector3(0, behind, back), Vector3(side, behind, back), Vector3(side, floor, front),
                  Vector3(0, floor, front), middle, Cloth, 0.4f);
    interior.Quad(Vector3(side, behind, back), Vector3(side, low, back), Vector3(side, low, front),
                  Vector3(side, floor, front), middle, Cloth, 0.6f);
    interior.Quad(Vector3(0, behind, back), Vector3(0, low, back), Vector3(side, low, back),
                  Vector3(side, behind, back), middle, Cloth, 0.6f);
    interior.Quad(Vector3(0, floor, front), Vector3(0, low, front), Vector3(side, low, front),
                  Vector3(side, floor, front), middle, Cloth, 0.6f);
    float dash = front - 0.35f;
    interior.Box({side / 2, low - 0.06f, dash}, {side, 0.20f, 0.42f}, Plastic);
    float seat = std::max(dash - 0.95f, back + 0.45f), top = std::min(s.height - 0.20f, low + 0.28f);
    // All that lies behind the seats is covered from side to side: the windows would show wheels and the road.
    const float shelf = std::max(back - 0.2f, shape.tail + 0.24f);  // a hatchback's would come out through the tail
    auto cover = [&](float share) {
        Vector3 p(shape.half, std::max(low, 2 * s.tyreRear + 0.06f), shelf + (seat - 0.12f - shelf) * share);
        while (p.x > 0 && shape.Body(p) > -0.04f) p.x -= 0.01f;
        return p;
    };
    const int pieces = detail ? 2 : 4;
    for (int i = 0; i < pieces; ++i) {
        Vector3 a = cover(1.f * i / pieces), b = cover((i + 1.f) / pieces);
        interior.Quad({0, a.y, a.z}, a, b, {0, b.y, b.z}, middle + Up, Cloth, 0.7f);
    }
    Quaternion lean = AngleAxis(-14, Right);
    interior.Box({0.36f, (floor + top) / 2, seat}, {0.48f, top - floor, 0.13f}, Seat, lean, 0.85f);
    interior.Box({0.36f, top + 0.045f, seat - 0.07f}, {0.25f, 0.15f, 0.09f}, Seat, lean, 0.8f);
    interior.Box({0.36f, floor + 0.13f, seat + 0.27f}, {0.48f, 0.20f, 0.5f}, Seat);
}

// Only the left seat has one, so it comes after the mirroring.
void Builder::AddSteeringWheel() {
    Vector3 hub(-0.36f, shape.size.belt - 0.08f, shape.windscreen - 0.68f);
    Quaternion tilt = AngleAxis(25, Right);
    for (int i = 0; i < 14; ++i) {
        auto at = [&](int k) {
            float a = 2 * Pi * k / 14;
            return hub + tilt * Vector3(0.17f * std::cos(a), 0.17f * std::sin(a), 0);
        };
        interior.Tube(at(i), at(i + 1), 0.014f, 5, Plastic, false);
    }
    interior.Box(hub, {0.32f, 0.05f, 0.03f}, Plastic, tilt);
}

void Builder::AddBumperParts() {
    const Proportions& s = shape.size;
    auto skin = [&](float x, float y, float z) { return OnSkin(bodySolid, {x, y, z}); };
    if (source.fins) {  // a blade at each corner presses the nose down
        float low = shape.lipFront, y = low + (s.nose + source.bumperFront - low) * 0.12f;
        Vector3 at = skin(shape.half, y, (shape.nose + shape.frontAxle + s.tyreFront) / 2 + 0.03f);
        Vector3 out = Gradient(bodySolid, at);
        Quaternion along = AngleAxis(std::atan2(-out.z, out.x) * RadiansToDegrees, Up);  // its side lies on the paint
        exterior.Box(at + along * Right * 0.02f, {0.10f, 0.012f, 0.16f}, GlossBlack, along * AngleAxis(-12, Right));
    }
    if (source.diffuser > 0) {
        const float lip = shape.lipRear, top = lip + (s.tail + source.bumperRear - lip) * 0.6f;
        int fins = 0;
        for (float x = 0.05f; x < source.diffuser && fins < 3; x += 0.09f) {
            Vector3 at = skin(x, lip + 0.04f, shape.tail);
            at.y = std::min(at.y, top - 0.05f);
            const Vector2 room(0.03f, 0.05f);
            if (IsBeforePipe(Vector2(at) - room, Vector2(at) + room)) continue;
            const Vector3 low = at - Vector3(0, 0.04f, 0.03f), high = low + Up * 0.09f, thick(0.007f, 0, 0);
            const Vector3 ahead = Forward * 0.16f;  // into the car, and nobody looks from below
            // Their sides lie in the shade, or by day they would be a row of white teeth.
            for (Vector3 side : {thick, -thick})
                exterior.Quad(low + side, high + side, high + side + ahead, low + side + ahead, at + side * 9.f, Alloy,
                              0.15f);
            exterior.Quad(low - thick, high - thick, high + thick, low + thick, low - Forward, Alloy);
            exterior.Quad(high - thick, high + thick, high + thick + ahead, high - thick + ahead, high + Up, Alloy);
            ++fins;
        }
    }
    if (source.guards) AddGuards(true);
    if (source.rearGuards) AddGuards(false);
}

// A chrome tube before the bumper, on two uprights.
void Builder::AddGuards(bool front) {
    const Proportions& s = shape.size;
    float low = front ? shape.lipFront : shape.lipRear,
          seam = front ? s.nose + source.bumperFront : s.tail + source.bumperRear;
    float height = front ? low + (seam - low) * 0.14f : std::min(low + (seam - low) * 0.42f, source.plate - 0.15f);
    const float end = front ? shape.nose : shape.tail;
    // A tube that would lie across the exhausts goes below them.
    auto above = [&](Vector2 pipe) { return OnSkin(bodySolid, {pipe.x, height, end}).y - pipe.y; };
    for (Vector2 pipe : source.exhausts)
        if (!front && std::fabs(above(pipe)) < source.exhaust * 0.7f)
            while (above(pipe) > -source.exhaust - 0.03f && height > s.clearance) height -= 0.01f;
    auto before = [&](float x) {
        Vector3 at = OnSkin(bodySolid, {x, height, end});
        Vector3 out = Gradient(bodySolid, at);
        return at + Normalized({out.x, 0, out.z}) * 0.035f;
    };
    const int steps = detail ? 3 : 8, sides = detail ? 5 : 10;
    const float reach = 0.62f * shape.half;
    for (int i = 0; i < steps; ++i) {
        Vector3 from = before(reach * i / steps), to = before(reach * (i + 1) / steps);
        to += Normalized(to - from) * 0.003f;  // into the next piece, or the bends would gape
        exterior.Tube(from, to, 0.020f, sides, Chrome, i + 1 == steps);
    }
    const Vector3 size(0.035f, std::min((seam - low) * 0.55f, 0.14f), 0.085f);  // into the paint
    float x = 0.42f * shape.half;
    Vector3 foot = before(x);
    while (!front && IsBeforePipe(Vector2(foot - size), Vector2(foot + size))) foot = before(x -= 0.02f);  // beside
    exterior.Box(foot - Forward * (front ? 0.02f : -0.02f), size, Chrome);
}

}  // namespace Cars
