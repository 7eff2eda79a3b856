#include "tools/cars/Builder.h"

#include <algorithm>
#include <cmath>

#include "tools/cars/Bumpers.h"

namespace Cars {

// The car is unrolled from its roof, as the screens for stickers move them: u runs from the lower edge of the nose over
// the hood and the roof down the tail, v from the left sill over the middle (0.5) to the right one. Every side has the
// same scale, so a sticker keeps its size wherever it sits.
Vector2 PaintUv(const Shape& shape, Vector3 p, Zone zone) {
    const Proportions& s = shape.size;
    const float scale = 0.98f / (s.nose + s.length + s.tail), hood = 0.01f + s.nose * scale;
    const float side = std::copysign(shape.half + s.height - p.y, p.x);
    switch (zone) {
        case Zone::Side: return {hood + (shape.nose - p.z) * scale, 0.5f + side * scale};
        case Zone::Top: return {hood + (shape.nose - p.z) * scale, 0.5f + p.x * scale};
        case Zone::Nose: return {hood - (s.nose - p.y) * scale, 0.5f + p.x * scale};
        default: return {hood + (s.length + s.tail - p.y) * scale, 0.5f + p.x * scale};
    }
}

// The same for the windows.
Vector2 GlassUv(const Shape& shape, Vector3 p, Vector3 normal) {
    const float half = shape.half * shape.size.cabinWidth + 0.05f, front = shape.windscreen + 0.3f;
    const float scale = 0.98f / std::max(front - shape.tail, 2 * (half + shape.size.height - shape.size.belt + 0.1f));
    const float side = std::copysign(half + shape.size.height - p.y, p.x);
    return {0.01f + (front - p.z) * scale, 0.5f + (std::fabs(normal.x) > 0.6f ? side : p.x) * scale};
}

Builder::Builder(const Source& source, int detail)
    : shape(source.shape),
      source(source),
      detail(detail),
      bodySolid([this](Vector3 p) { return shape.Body(p); }),
      cabinSolid([this](Vector3 p) { return shape.Cabin(p); }),
      bodyLoft(LoftBody(shape, detail)),
      body(bodyLoft.ToSkin()),
      cabin(LoftCabin(shape, detail).ToSkin()) {
    body.FaceOutwards(bodySolid);
    cabin.FaceOutwards(cabinSolid);
    CutCabin();
    CutWheelArches();
    CutBumpers();
    if (!detail) CutExhausts();
    for (const Panel& panel : source.panels) AddPanel(panel);
    AddSeams();
    CutWindows();
    AddPaint(body, bodySolid);
    AddPaint(cabin, cabinSolid);
    AddUnderside();
    AddSpoiler();
    AddDetails();
    AddPlate();
    AddBumperParts();
    AddInterior();
    Paint();
    for (Writer* writer : {&glass, &exterior, &interior, &lights, &lightsGlass}) writer->Mirror();
    for (size_t i = 0; i < glass.mesh.uvs.size(); ++i)
        glass.mesh.uvs[i] = GlassUv(shape, glass.mesh.positions[i], glass.mesh.normals[i]);
    if (!detail) AddSteeringWheel();
}

// The cabin reaches a little under the body's skin, so the body only loses what lies deeper inside. The cabin's
// surfaces go on below the belt: without the limits the doors would vanish with it.
void Builder::CutCabin() {
    Field inside = [this](Vector3 p) {
        return std::max({shape.Cabin(p) + 0.008f, shape.Top(p) - 0.06f - p.y, p.z - shape.windscreen - 0.02f});
    };
    if (!detail) body = Refine(body, inside, bodySolid, 0.09f);
    body = Split(body, inside, bodySolid).outside;
    // A wide cabin would come out again through the doors.
    Field below = [this](Vector3 p) { return p.y - std::min(shape.centre.At(p.z), shape.edge.At(p.z)) + 0.07f; };
    cabin = Split(cabin, below, cabinSolid).outside;
}

void Builder::CutWheelArches() {
    const Proportions& s = shape.size;
    AddArch(shape.frontAxle, s.tyreFront, s.tyreWidthFront);
    AddArch(shape.rearAxle, s.tyreRear, s.tyreWidthRear);
}

// Before all panels, so that the seams have the same corners whatever lies in a bumper.
void Builder::CutBumpers() {
    for (bool front : {true, false}) {
        Field bumper = [=, this](Vector3 p) {
            return front ? FrontBumper(shape, source.bumperFront, p) : RearBumper(shape, source.bumperRear, p);
        };
        body = Refine(body, bumper, bodySolid, detail ? 0.16f : 0.09f);
        Halves halves = Split(body, bumper, bodySolid);
        halves.outside.Append(halves.inside);
        body = halves.outside.Joined();
    }
}

void Builder::AddArch(float axle, float radius, float width) {
    const float opening = radius + 0.04f, inner = 0.70f * shape.half;
    Field arch = [=](Vector3 p) {
        float dz = p.z - axle, dy = std::max(p.y - radius, 0.f);
        return std::max(std::sqrt(dz * dz + dy * dy) - opening, inner - p.x);
    };
    if (!detail) body = Refine(body, arch, bodySolid, 0.08f);
    body = Split(body, arch, bodySolid).outside;

    // The edge is rolled towards the wheel and then inwards, so that the sheet looks thick.
    Normals out = NormalsOf(bodySolid);
    auto towards = [=](Vector3 p) { return Normalized({0, std::min(radius - p.y, 0.f), axle - p.z}); };
    for (auto& edge : body.Border()) {
        Vector3 a = body.points[edge.from], b = body.points[edge.to];
        if (std::fabs(arch(a)) > 1e-3f || std::fabs(arch(b)) > 1e-3f || a.x < inner + 0.01f || b.x < inner + 0.01f)
            continue;
        Vector3 ends[2] = {b, a}, normals[2], rim[2], deep[2];
        for (int i = 0; i < 2; ++i) {
            rim[i] = ends[i] + towards(ends[i]) * 0.010f - out(ends[i]) * 0.003f;
            deep[i] = rim[i] - Vector3(0.07f, 0, 0);
            normals[i] = towards(ends[i]);
        }
        PaintedCorner corner[6];
        for (int i = 0; i < 2; ++i) {
            corner[i] = {ends[i], out(ends[i]), Zone::Side};
            corner[2 + i] = {rim[i], Normalized(out(ends[i]) * 0.5f + normals[i]), Zone::Side};
            corner[4 + i] = {deep[i], normals[i], Zone::Side};
        }
        for (int row : {0, 2}) {
            AddPainted(corner[row], corner[row + 2], corner[row + 3]);
            AddPainted(corner[row], corner[row + 3], corner[row + 1]);
        }
    }

    AddWheelTunnel(axle, radius, width);
}

// A dark half-tunnel behind the opening, and a wall at its inner end.
void Builder::AddWheelTunnel(float axle, float radius, float width) {
    const float wall = shape.half - width - 0.13f;
    const int steps = detail ? 8 : 14;
    auto ring = [&](int i, float x) {
        float a = (-0.22f + 1.44f * i / steps) * Pi;
        float r = radius + 0.047f;
        float along = std::sin(a) > 0 ? std::cos(a) : std::copysign(1.f, std::cos(a));  // straight down, as the opening
        Vector3 p(x, radius + std::sin(a) * r, axle + along * r);
        p.y = std::max(p.y, shape.Floor(p) + 0.01f);
        return p;
    };
    auto outer = [&](int i) {
        Vector3 p = ring(i, shape.half);
        float low = wall, high = shape.half + 0.1f;
        for (int step = 0; step < 14; ++step) {
            float x = (low + high) / 2;
            (shape.Body({x, std::max(p.y, shape.Floor({x, 0, p.z}) + 0.08f), p.z}) < -0.03f ? low : high) = x;
        }
        return Vector3(low, p.y, p.z);
    };
    for (int i = 0; i < steps; ++i) {
        Vector3 middle(wall, shape.size.clearance, axle);  // the wall reaches down to the underside
        exterior.Quad(ring(i, wall), ring(i + 1, wall), outer(i + 1), outer(i), middle, Shadow, 0.5f);
        exterior.Quad(ring(i + 1, wall), ring(i, wall), middle, middle, middle + Right, Shadow, 0.4f);
    }
}

// The inside of limits that are joined by round corners.
static float Joined(std::initializer_list<float> limits) {
    float value = -9;
    for (float limit : limits) value = SmoothMax(value, limit, 0.05f);
    return value;
}

void Builder::CutWindows() {
    CutSideWindows();
    CutWindscreen();
    CutRearWindow();
    if (!source.blackRoof) return;
    Field roof = [this](Vector3 p) {
        return Joined({shape.CabinSide(p) + 0.03f, shape.Windscreen(p) + 0.03f, shape.RearWindow(p) + 0.03f,
                       -0.02f - shape.Roof(p)});
    };
    Halves top = Split(Refine(cabin, roof, cabinSolid, 0.14f), roof, cabinSolid);
    cabin = std::move(top.outside);
    exterior.Surface(top.inside, NormalsOf(cabinSolid), GlossBlack);
}

// Takes a pane out of the cabin and lays a seal around it.
Skin Builder::CutPane(const Field& region) {
    if (!detail) {
        cabin = Refine(cabin, region, cabinSolid, 0.12f);
        for (auto& line : Trace(cabin, region, cabinSolid, 0.0015f))
            exterior.Ribbon(line, cabinSolid, 0.015f, 0.002f, Rubber);
    }
    Halves halves = Split(cabin, region, cabinSolid);
    cabin = std::move(halves.outside);
    return halves.inside;
}

void Builder::CutSideWindows() {
    auto below = [this](Vector3 p) { return shape.edge.At(p.z) + 0.024f - p.y; };
    auto above = [this](Vector3 p) { return shape.Roof(p) + 0.055f; };
    auto behind = [this](Vector3 p) { return shape.RearWindow(p) + 0.075f; };
    // Large triangles would miss its corners, and the pillars of far cars be broad.
    Field corners = [&](Vector3 p) {
        return std::max(std::fabs(behind(p)), std::min(std::fabs(below(p)), std::fabs(above(p))));
    };
    if (detail) cabin = Refine(cabin, corners, cabinSolid, 0.18f, 0.1f);
    Skin panes =
        CutPane([&](Vector3 p) { return Joined({below(p), shape.Windscreen(p) + 0.050f, above(p), behind(p)}); });
    // One edge after the other: a strip so narrow would slip between the corners of triangles.
    auto edge = [this](float ahead) {
        return [=, this](Vector3 p) { return p.z - source.pillar - 0.25f * (p.y - shape.size.belt) - ahead; };
    };
    constexpr float half = 0.026f;
    Halves front = Split(panes, edge(half), cabinSolid), rest = Split(front.inside, edge(-half), cabinSolid);
    Normals out = NormalsOf([this](Vector3 p) { return shape.SideWindow(p); });
    exterior.Surface(rest.outside, out, Plastic);
    for (const Skin* part : {&front.outside, &rest.inside}) glass.Surface(*part, out, 0);
}

void Builder::CutWindscreen() {
    float lower = shape.size.cowl;  // where it leaves the hood, in the middle of the car
    while (lower < shape.size.height && shape.Body(shape.OnWindscreen(lower)) < 0) lower += 0.002f;
    // It ends above the hood, whose paint would show through it; in steps, if the triangles there were large.
    auto foot = [this](Vector3 p) { return 0.006f - shape.Body(p); };
    Field before = [&](Vector3 p) { return shape.Windscreen(p) < -0.04f ? 1.f : foot(p); };
    if (detail) cabin = Refine(cabin, before, cabinSolid, 0.25f);
    Skin pane = CutPane([&](Vector3 p) {
        const float corner = lower - 0.01f - 0.04f * p.x * p.x - p.y;  // it would hang down beside the hood
        return Joined(
            {shape.CabinSide(p) + 0.050f, shape.Roof(p) + 0.050f, shape.RearWindow(p) + 0.2f, foot(p), corner});
    });
    glass.Surface(pane, NormalsOf([this](Vector3 p) { return shape.Windscreen(p); }), 0);
}

void Builder::CutRearWindow() {
    // Right below a spoiler, or a line of paint would show between the two.
    const float above = source.spoiler.kind == SpoilerKind::Roof ? 0.006f : 0.030f;
    Vector3 upper(0);  // its end in the middle of the car
    for (upper.z = shape.rearWindow; upper.z < 0; upper.z += 0.005f) {
        upper.y = -shape.Roof({0, 0, upper.z}) - above;
        if (shape.Cabin(upper) < 0) break;
    }
    Skin pane = CutPane([&](Vector3 p) {
        const float ahead = p.z - upper.z - 0.08f * p.x * p.x;  // no ears beside the roof
        return Joined({shape.CabinSide(p) + 0.060f, shape.Roof(p) + above, shape.Windscreen(p) + 0.2f,
                       0.012f - shape.Body(p), ahead});
    });
    Normals out = NormalsOf([this](Vector3 p) { return shape.RearWindow(p); });
    if (!source.louvres) {
        glass.Surface(pane, out, 0);
        return;
    }
    exterior.Surface(pane, out, Shadow);
    const Skin flat = Split(pane, [this](Vector3 p) { return shape.CabinSide(p) + 0.1f; }, cabinSolid).inside;
    float low = 9, high = 0;
    for (auto& t : flat.triangles)
        for (uint32_t corner : t.corner) {
            low = std::min(low, flat.points[corner].y);
            high = std::max(high, flat.points[corner].y);
        }
    constexpr int count = 5;
    for (int i = 0; i < count; ++i) {
        const float y = low + (high - low) * (i + 1) / (count + 1);
        for (auto& line : Trace(flat, [=](Vector3 p) { return p.y - y; }, cabinSolid, 0.002f))
            exterior.Ribbon(line, cabinSolid, 0.05f, 0.016f, GlossBlack, 0.5f);
    }
}

void Builder::AddPainted(PaintedCorner a, PaintedCorner b, PaintedCorner c) {
    if (Dot(Cross(b.position - a.position, c.position - a.position), a.normal + b.normal + c.normal) < 0)
        std::swap(b, c);
    painted.insert(painted.end(), {a, b, c});
}

void Builder::AddPaint(const Skin& skin, const Field& solid) {
    Normals out = NormalsOf(solid);
    std::vector<Vector3> normals;
    for (Vector3 p : skin.points) normals.push_back(p.z < shape.rearAxle ? Levelled(out(p)) : out(p));
    for (auto& t : skin.triangles)
        for (uint32_t corner : t.corner) painted.push_back({skin.points[corner], normals[corner], t.zone});
}

// Little light reaches the sill.
float Builder::LightOn(Vector3 p) const {
    return 0.45f + 0.55f * std::clamp((p.y - shape.size.clearance) / 0.42f, 0.f, 1.f);
}

// Both halves at once, since their pictures differ.
void Builder::Paint() {
    for (float side : {1.f, -1.f})
        for (size_t i = 0; i < painted.size(); i += 3) {
            uint32_t place[3];
            for (int k = 0; k < 3; ++k) {
                auto [p, n, zone] = painted[i + k];
                p.x *= side, n.x *= side;
                Vector3 seen(p.x == 0 ? side * 1e-6f : p.x, p.y, p.z);
                place[k] = paint.Add(p, n, PaintUv(shape, seen, zone), LightOn(p));
            }
            paint.Triangle(place[0], place[side > 0 ? 1 : 2], place[side > 0 ? 2 : 1]);
        }
}

}  // namespace Cars
