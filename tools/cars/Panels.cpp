#include <algorithm>
#include <cmath>

#include "tools/cars/Builder.h"
#include "tools/cars/Bumpers.h"

// Lamps, grilles, vents: pieces cut out of the paint, with a floor behind them.
namespace Cars {

// The nose and the tail are unrolled around their corners, so that an outline keeps its size there.
Vector2 Builder::Flat(Face face, Vector3 p) const {
    const Proportions& s = shape.size;
    switch (face) {
        case Face::Front: return {p.x + std::max(0.f, shape.nose - s.sweepFront - p.z), p.y - s.nose};
        case Face::Rear: return {p.x + std::max(0.f, p.z - shape.tail - s.sweepRear), p.y - s.tail};
        case Face::Side: return {p.z, p.y};
        default: return {p.x, p.z};
    }
}

namespace {

constexpr float Elsewhere = 5;  // an outline's field on other sides of the car

Vector2 Middle(const std::vector<Vector2>& outline) {
    Vector2 sum(0);
    for (Vector2 p : outline) sum += p;
    return sum / static_cast<float>(outline.size());
}

// Signed distance to the line through one side of an outline, negative on the outline's side of it.
float BeyondSide(const std::vector<Vector2>& outline, size_t side, Vector2 middle, Vector2 q) {
    Vector2 a = outline[side], along = outline[(side + 1) % outline.size()] - a;
    Vector2 normal = Vector2(along.y, -along.x) / Length(along);
    float distance = glm::dot(normal, q - a);
    return glm::dot(normal, middle - a) > 0 ? -distance : distance;
}

// A side on the middle line of the car isn't one: the outline goes on in the other half.
bool Open(const std::vector<Vector2>& outline, size_t side) {
    return outline[side].x == 0 && outline[(side + 1) % outline.size()].x == 0;
}

// Distance to a convex outline, negative inside, with rounded corners.
float Polygon(const std::vector<Vector2>& outline, Vector2 middle, float round, Vector2 q) {
    float value = -9;
    for (size_t side = 0; side < outline.size(); ++side)
        if (!Open(outline, side)) value = SmoothMax(value, BeyondSide(outline, side, middle, q), round * 2);
    return value;
}

// Whether one side of the first outline has all of the second beyond it.
bool Apart(const std::vector<Vector2>& first, const std::vector<Vector2>& second) {
    constexpr float safe = 0.004f;  // the skin between the corners is round
    for (size_t side = 0; side < first.size(); ++side)
        if (!Open(first, side) &&
            std::ranges::all_of(second, [&](Vector2 q) { return BeyondSide(first, side, Middle(first), q) > safe; }))
            return true;
    return false;
}

// The height half-way between an outline's upper and lower edge.
float Along(const std::vector<Vector2>& outline, float x) {
    float low = 9, high = -9;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if ((a.x <= x) == (b.x <= x)) continue;
        float y = a.y + (b.y - a.y) * (x - a.x) / (b.x - a.x);
        low = std::min(low, y), high = std::max(high, y);
    }
    return low > high ? 9 : (low + high) / 2;
}

}  // namespace

Field Builder::Outline(const Panel& panel) const {
    return [this, &panel, middle = Middle(panel.outline)](Vector3 p) {
        // An outline of the nose must not appear again on the tail, nor in the middle of the hood.
        bool inner = p.x < 0.66f * shape.half;
        float aheadOf = shape.nose - shape.size.sweepFront - 0.05f, behind = shape.tail + 0.4f;
        bool elsewhere = (panel.face == Face::Front && p.z < (inner ? aheadOf : shape.frontAxle - 0.2f)) ||
                         (panel.face == Face::Rear && p.z > (inner ? behind : shape.rearAxle + 0.2f)) ||
                         (panel.face == Face::Side && p.x < 0.5f * shape.half) ||
                         (panel.face == Face::Top && p.y < 0.75f * shape.edge.At(p.z));
        if (elsewhere) return Elsewhere;
        const Vector2 q = Flat(panel.face, p);
        return panel.radius > 0 ? Distance(q, middle) - panel.radius : Polygon(panel.outline, middle, panel.round, q);
    };
}

// Takes a panel's piece out of the body. One side after the other: narrow outlines would slip between the corners of
// triangles, and lose their own, if they were cut at once.
Skin Builder::CutOut(const Panel& panel, const Field& outline) {
    Skin near = body, rest = body;
    near.triangles.clear(), rest.triangles.clear();
    const Vector2 middle = Middle(panel.outline);
    const std::vector<Vector2> corners =
        detail && panel.radius > 0 ? Ring(middle, panel.radius, 8) : panel.outline;  // fewer will do from far away
    for (auto& t : body.triangles) {
        float nearest = 9, farthest = -9, longest = 0;
        for (int i = 0; i < 3; ++i) {
            float value = outline(body.points[t.corner[i]]);
            nearest = std::min(nearest, value), farthest = std::max(farthest, value);
            longest = std::max(longest, Distance(body.points[t.corner[i]], body.points[t.corner[(i + 1) % 3]]));
        }
        const std::vector<Vector2> flat = {Flat(panel.face, body.points[t.corner[0]]),
                                           Flat(panel.face, body.points[t.corner[1]]),
                                           Flat(panel.face, body.points[t.corner[2]])};
        bool touches = nearest < longest && farthest < Elsewhere && !Apart(corners, flat) && !Apart(flat, corners);
        (touches ? near : rest).triangles.push_back(t);
    }
    for (size_t side = 0; side < corners.size(); ++side) {
        if (Open(corners, side)) continue;
        Field beyond = [&](Vector3 p) { return BeyondSide(corners, side, middle, Flat(panel.face, p)); };
        Halves halves = Split(near, beyond, bodySolid);
        near = std::move(halves.inside);
        rest.Append(halves.outside);
    }
    if (!detail && panel.radius == 0) {  // round corners; those of a ring are round enough
        Halves halves = Split(near, [&](Vector3 p) { return outline(p) - 0.0008f; }, bodySolid);
        near = std::move(halves.inside);
        rest.Append(halves.outside);
    }
    body = rest.Joined();
    return near;
}

void Builder::AddPanel(const Panel& panel) {
    Field outline = Outline(panel);
    Skin piece = CutOut(panel, outline);
    Normals out = NormalsOf(bodySolid);
    if (panel.kind == PanelKind::Black) {
        exterior.Surface(piece, [&](Vector3 p) { return Levelled(out(p)); }, panel.chrome ? Chrome : GlossBlack);
        return;
    }
    bool front = panel.kind == PanelKind::Headlamp, lamp = front || panel.kind == PanelKind::Taillamp;
    Writer& inside = lamp ? lights : exterior;
    int floorColour = Shadow, wallColour = Plastic;
    if (lamp) floorColour = wallColour = front ? FrontBowl : RearBowl;
    // Only a fine mesh has corners inside a narrow lamp; the ribbons are thinned out again.
    const Skin fine = lamp ? Refine(piece, outline, bodySolid, 0.03f, 1) : Skin();
    // In races the loop is so wide that a narrow lamp would show dashes of what lies between its two sides.
    bool isFilled = false;
    if (lamp && !IsSeenNear(panel) && source.signature == Signature::Loop) {
        float deepest = 0;
        for (Vector3 p : fine.points) deepest = std::max(deepest, -outline(p));
        isFilled = deepest < 0.055f;
    }
    if (isFilled) floorColour = wallColour = front ? FrontGlow : RearGlow;
    auto sunk = [&](Vector3 p) { return p - out(p) * panel.depth; };
    Vector3 centre(0);
    float innermost = 9;
    for (Vector3 p : piece.points) {
        centre += p / static_cast<float>(piece.points.size());
        innermost = std::min(innermost, p.x);
    }
    // Walls lead from the border down to a floor, which is a fan around its middle. Below a lamp from side to side it
    // goes round the corners as the skin does, or one would see the road through the lens.
    const bool isWide = innermost < 1e-4f;
    Vector3 middle = OnSkin(bodySolid, {isWide ? 0 : centre.x, centre.y, centre.z});
    // As the piece turns, not as its normals say: those of a sliver would leave a crack that shines.
    auto addFloor = [&](Vector3 a, Vector3 b, Vector3 c) {
        auto corner = [&](Vector3 p) { return inside.Add(sunk(p), out(p), Writer::Swatch(floorColour)); };
        inside.mesh.AddTriangle(corner(a), corner(b), corner(c));
    };
    const bool isFan = !lamp || !isWide;
    if (!isFan)
        for (auto& t : piece.triangles)
            addFloor(piece.points[t.corner[0]], piece.points[t.corner[1]], piece.points[t.corner[2]]);
    for (auto& edge : piece.Border()) {
        Vector3 a = piece.points[edge.from], b = piece.points[edge.to];
        if (std::min(outline(a), outline(b)) < -0.012f) continue;  // around another panel
        inside.Quad(a, b, sunk(b), sunk(a), centre, wallColour, lamp ? 0.8f : 0.45f);
        if (isFan) addFloor(a, b, middle);
    }
    if (lamp) {
        Vector3 light = centre;
        for (Vector3 p : piece.points)  // of a lamp that spans the car, the outer end
            if (p.x > light.x && centre.x < 0.45f * shape.half && p.x < 0.75f * shape.half) light = p;
        (front ? frontLights : rearLights).push_back(light);
        lightsGlass.Surface(piece, out, 0, front ? 0.f : 1.f);  // how red the lens is
        AddSignature(panel, fine, outline);
        Field border = [&](Vector3 p) { return outline(p) + 0.003f; };
        if (!detail)
            for (auto& line : Trace(fine, border, bodySolid, 0.0015f))
                exterior.Ribbon(line, bodySolid, 0.010f, 0.002f, Rubber);
        for (Vector2 bulb : panel.bulbs)
            if (IsSeenNear(panel) && !isFilled) AddBulb(panel, Locate(panel, piece, bulb));
    } else if (panel.bars) {
        AddSlats(panel, piece);
    }
}

void Builder::AddSlats(const Panel& panel, const Skin& piece) {
    Vector2 low(9), high(-9);
    for (Vector2 p : panel.outline) low = glm::min(low, p), high = glm::max(high, p);
    float from = panel.upright ? std::max(low.x, 0.f) : low.y, to = panel.upright ? high.x : high.y;
    float width = IsSeenNear(panel) ? 0.014f : 0.018f;
    int bars = IsSeenNear(panel) ? panel.bars : std::min(panel.bars, 3);
    for (int i = 0; i < bars; ++i) {
        float at = from + (to - from) * (i + 0.5f) / bars;
        const float tail = shape.size.tail;
        if (panel.face == Face::Rear && panel.upright &&
            IsBeforePipe({at - width / 2, low.y + tail}, {at + width / 2, high.y + tail}))
            continue;
        Field middle = [&, at](Vector3 p) {
            Vector2 q = Flat(panel.face, p);
            return panel.upright ? q.x + panel.lean * q.y - at : q.y + panel.lean * q.x - at;
        };
        for (auto& line : Trace(piece, middle, bodySolid, detail ? 0.006f : 0.002f))
            exterior.Ribbon(line, bodySolid, width, -0.014f, panel.chrome ? Chrome : GlossBlack, 0.9f);
    }
}

// Every maker's cars are known by the line that glows in their lamps.
void Builder::AddSignature(const Panel& panel, const Skin& piece, const Field& outline) {
    Vector2 low(9), high(-9);
    for (Vector2 p : panel.outline) low = glm::min(low, p), high = glm::max(high, p);
    low.x = std::max(low.x, 0.f);
    Vector2 middle = (low + high) / 2.f;
    auto flat = [this, &panel](Vector3 p) { return Flat(panel.face, p); };
    struct Band {
        Field line;  // glows where it is zero
        float width;
    };
    std::vector<Band> bands;
    if (source.signature == Signature::Loop) {
        bands.push_back({[&](Vector3 p) { return outline(p) + 0.018f; }, 0.022f});
    } else if (source.signature == Signature::Line) {
        bands.push_back({[&](Vector3 p) { return flat(p).y - Along(panel.outline, flat(p).x); }, 0.024f});
    } else if (source.signature == Signature::Bars) {
        constexpr float lean = 0.45f;
        int count = std::max(2, static_cast<int>((high.x - low.x) / 0.055f));
        for (int i = 0; i < count; ++i) {
            float at = low.x + (high.x - low.x) * (i + 0.5f) / count;
            auto covers = [&](Vector2 bulb) {
                return std::fabs(bulb.x - at - lean * (bulb.y - middle.y)) < panel.bulb * 1.25f + 0.015f;
            };
            if (std::any_of(panel.bulbs.begin(), panel.bulbs.end(), covers)) continue;
            bands.push_back({[&, at](Vector3 p) { return flat(p).x - at - lean * (flat(p).y - middle.y); }, 0.018f});
        }
    } else {
        std::vector<Vector2> rings = panel.bulbs;
        if (rings.empty()) rings = {middle};
        for (Vector2 ring : rings)
            bands.push_back({[&, ring](Vector3 p) { return Distance(flat(p), ring) - panel.bulb * 1.75f; }, 0.012f});
    }
    int glow = panel.kind == PanelKind::Headlamp ? FrontGlow : RearGlow;
    const float wider = IsSeenNear(panel) ? 1 : 2;  // it must carry far
    Skin inner = Split(piece, [&](Vector3 p) { return outline(p) + 0.006f; }, bodySolid).inside;
    for (const Band& band : bands)
        for (auto& line : Trace(inner, band.line, bodySolid, detail ? 0.004f : 0.001f))
            lights.Ribbon(line, bodySolid, band.width * wider, -0.012f, glow);
}

// The place on a piece of the skin that unrolls to a given one.
Vector3 Builder::Locate(const Panel& panel, const Skin& piece, Vector2 wanted) const {
    Vector3 at(0);
    float nearest = 9;
    for (auto& t : piece.triangles) {
        Vector3 middle(0);
        for (uint32_t corner : t.corner) middle += piece.points[corner] / 3.f;
        float distance = Distance(Flat(panel.face, middle), wanted);
        if (distance < nearest) nearest = distance, at = middle;
    }
    for (int i = 0; i < 12; ++i) {
        Vector2 off = wanted - Flat(panel.face, at);
        Vector3 along = Normalized(Cross(Up, Gradient(bodySolid, at)));
        if (along.x < 0) along = -along;
        Vector3 step = panel.face == Face::Top ? Vector3(off.x, 0, off.y) : along * off.x + Up * off.y;
        at = OnSkin(bodySolid, at + step * 0.7f);
    }
    return at;
}

void Builder::AddBulb(const Panel& panel, Vector3 at) {
    const int Sides = detail ? 8 : 12, Rings = detail ? 2 : 3;
    Normals out = NormalsOf(bodySolid);
    bool front = panel.kind == PanelKind::Headlamp;
    Vector3 direction = Normalized(out(at) + (front ? Forward : -Forward) * 1.5f);
    Vector3 base = at - direction * (panel.depth * 0.95f), lens = at - direction * (panel.depth * 0.45f + 0.008f);
    lights.Tube(base, lens, panel.bulb * 1.25f, Sides, front ? FrontChrome : RearChrome, true);
    // A shallow dome.
    Vector3 across = Normalized(Cross(direction, Up)), up = Cross(across, direction);
    auto dome = [&](int ring, int i) {
        float a = 2 * Pi * i / Sides, r = static_cast<float>(ring) / Rings;
        Vector3 flat = (across * std::cos(a) + up * std::sin(a)) * r;
        Vector3 p = lens + flat * panel.bulb + direction * (panel.bulb * 0.45f * (1 - r * r) + 0.001f);
        return lights.Add(p, Normalized(direction + flat * 0.9f), Writer::Swatch(front ? FrontBulb : RearBulb));
    };
    for (int i = 0; i < Sides; ++i) {
        lights.Triangle(dome(0, 0), dome(1, i), dome(1, i + 1));
        for (int ring = 1; ring < Rings; ++ring) {
            lights.Triangle(dome(ring, i), dome(ring + 1, i), dome(ring + 1, i + 1));
            lights.Triangle(dome(ring, i), dome(ring + 1, i + 1), dome(ring, i + 1));
        }
    }
}

// Gaps are ribbons laid on the paint; cutting them would cost thousands of triangles.
void Builder::AddSeams() {
    // Points stay on the flat triangles, not on the round skin, or the paint would cover parts of the gap.
    Field flat = [](Vector3) { return 0.f; };
    const float longest = detail ? 0.15f : 0.06f, tolerance = detail ? 0.003f : 0.0007f,
                lift = detail ? 0.004f : 0.0025f;
    auto lay = [&](const Skin& skin, const Field& line) {
        const size_t first = exterior.mesh.positions.size();
        for (auto& chain : Trace(Refine(skin, line, flat, longest), line, flat, tolerance))
            exterior.Ribbon(chain, bodySolid, 0.008f, lift, Gap);
        for (size_t i = first; i < exterior.mesh.positions.size(); ++i)  // no brighter than the paint around
            exterior.mesh.colors[i].a = LightOn(exterior.mesh.positions[i]);
    };
    const Proportions& s = shape.size;
    float low = s.clearance + 0.10f;
    std::vector<Vector2> door = {
        {source.doorFront - 0.03f, low},          {source.doorFront, 0.62f}, {source.doorFront - 0.16f, s.belt + 0.2f},
        {source.doorRear - 0.05f, s.belt + 0.2f}, {source.doorRear, 0.70f},  {source.doorRear + 0.10f, low}};
    Vector2 middle = Middle(door);
    // The hood, from the windscreen along the shoulders to the nose.
    Field hood = [&](Vector3 p) {
        if (p.z < shape.windscreen - 0.25f || p.y < s.nose - 0.04f) return 1.f;
        float side = p.x - 0.80f * shape.width.At(p.z) + 0.10f * Step(shape.frontAxle, shape.nose, p.z);
        float ahead = p.z - shape.nose + 0.17f + s.sweepFront * 0.75f * std::pow(p.x / shape.half, 2.f);
        // As curved as the windscreen, or the cabin would cover only a part of it.
        float behind = shape.windscreen - 0.05f - 0.20f * p.x * p.x - p.z;
        return SmoothMax(SmoothMax(side, ahead, 0.12f), behind, 0.05f);
    };
    lay(body, hood);
    lay(body, [&](Vector3 p) {
        return p.x < 0.6f * shape.half || hood(p) < 0 ? 1.f : Polygon(door, middle, 0.05f, {p.z, p.y});
    });
    // The lid of the boot, from the window down the tail.
    const float lower = source.lid > 0 ? source.lid : source.plate - 0.13f;
    lay(body, [&](Vector3 p) {
        if (p.z > shape.rearWindow + 0.12f || p.z > shape.rearAxle) return 1.f;
        float lid = SmoothMax(p.x - 0.70f * shape.half, p.z - shape.rearWindow - 0.02f, 0.10f);
        return SmoothMax(lid, lower - p.y, 0.05f);
    });
    if (detail) return;
    // Just inside the bumpers, so that every form brings its own.
    constexpr float inside = 0.006f;
    lay(body, [&](Vector3 p) { return FrontBumper(shape, source.bumperFront, p) + inside; });
    lay(body, [&](Vector3 p) { return RearBumper(shape, source.bumperRear, p) + inside; });
}

}  // namespace Cars
