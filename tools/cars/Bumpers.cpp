#include "tools/cars/Bumpers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

namespace Cars {

// The seams at the wheels belong to the sides: the lower edge of a steep tail lies ahead of them.
static float Inner(const Shape& shape, Vector3 p) { return 1.5f * std::max(0.f, 0.8f * shape.half - std::fabs(p.x)); }

float FrontBumper(const Shape& shape, float seam, Vector3 p) {
    const Proportions& s = shape.size;
    float arch = shape.frontAxle + s.tyreFront + 0.10f + 0.25f * (p.y - s.tyreFront);
    return std::max(p.y - s.nose - seam, arch - Inner(shape, p) - p.z);
}

float RearBumper(const Shape& shape, float seam, Vector3 p) {
    const Proportions& s = shape.size;
    float arch = shape.rearAxle - s.tyreRear - 0.10f - 0.2f * (p.y - s.tyreRear);
    return std::max(p.y - s.tail - seam, p.z - arch - Inner(shape, p));
}

namespace {

// Heights within a bumper: 0 at its lower edge, 1 at the seam. Widths go from the middle to the corner, in metres.
struct Band {
    float low, high, wide;
    float corner;  // from the end of the car to the seam at the wheel
    Vector2 At(float x, float y) const { return {x * wide, low + (high - low) * y}; }
};

Panel Opening(Face face, std::vector<Vector2> outline, int bars, bool upright, bool chrome = false) {
    Panel panel;
    panel.kind = PanelKind::Grille;
    panel.face = face;
    panel.outline = std::move(outline);
    panel.bars = bars;
    panel.upright = upright;
    panel.chrome = chrome;
    panel.depth = 0.05f;
    return panel;
}

// One deep mouth with a vent at each corner, above a long lip.
void MakeSportFront(Source& source, const Band& b) {
    source.panels.push_back(
        Opening(Face::Front, {b.At(0, 0.12f), b.At(0.46f, 0.12f), b.At(0.56f, 0.84f), b.At(0, 0.84f)}, 4, false));
    source.panels.push_back(Opening(
        Face::Front, {b.At(0.66f, 0.14f), b.At(0.90f, 0.22f), b.At(0.94f, 0.90f), b.At(0.72f, 0.72f)}, 2, false));
    source.splitter = 0.085f;
    source.fins = true;
}

// Upright bars behind a chrome frame, and smooth corners with guards before them.
void MakeClassicFront(Source& source, const Band& b) {
    source.panels.push_back(
        Opening(Face::Front, {b.At(0, 0.30f), b.At(0.66f, 0.30f), b.At(0.70f, 0.74f), b.At(0, 0.74f)}, 9, true, true));
    source.splitter = 0.02f;
    source.guards = true;
}

Panel Strip(std::vector<Vector2> outline, bool chrome) {
    Panel panel;
    panel.kind = PanelKind::Black;
    panel.face = Face::Rear;
    panel.chrome = chrome;
    panel.outline = std::move(outline);
    panel.round = 0.006f;
    return panel;
}

// Dark between the wheels, where upright fins of bare metal stand: many cars are dark there anyway.
void MakeSportRear(Source& source, const Band& b) {
    const float x = b.corner > 0.36f ? 0.72f : 0.44f;
    source.panels.push_back(Strip({b.At(0, 0.06f), b.At(x, 0.06f), b.At(x - 0.12f, 0.66f), b.At(0, 0.66f)}, false));
    source.diffuser = (x - 0.06f) * b.wide;
}

// A chrome strip that follows the lower edge up to the corners, with guards before it.
void MakeClassicRear(Source& source, const Band& b) {
    source.panels.push_back(Strip({b.At(0, 0.66f), b.At(0.94f, 0.80f), b.At(0.95f, 0.92f), b.At(0, 0.80f)}, true));
    source.rearGuards = true;
}

// A fog lamp stays whatever bumper is fitted, so the openings end beside it.
void KeepClear(Panel& opening, const Panel& lamp) {
    constexpr float gap = 0.03f;
    float left = 9, right = -9, middle = 0;
    for (Vector2 p : lamp.outline) left = std::min(left, p.x - gap), right = std::max(right, p.x + gap);
    for (Vector2 p : opening.outline) middle += p.x / static_cast<float>(opening.outline.size());
    for (Vector2& p : opening.outline) p.x = middle < (left + right) / 2 ? std::min(p.x, left) : std::max(p.x, right);
}

}  // namespace

Source WithBumpers(const Source& source, int form) {
    if (form == 0) return source;
    Source made = source;
    const Proportions& s = source.shape;
    // Lamps stay where they are, and what lies above the seams.
    std::erase_if(made.panels, [&](const Panel& panel) {
        if (panel.kind == PanelKind::Headlamp || panel.kind == PanelKind::Taillamp) return false;
        float highest = -9;
        for (Vector2 p : panel.outline) highest = std::max(highest, p.y);
        return (panel.face == Face::Front && highest < source.bumperFront) ||
               (panel.face == Face::Rear && highest < source.bumperRear);
    });
    const size_t kept = made.panels.size();
    // Around a corner, as far as the seam at the wheel: a car with short ends has less room.
    const Shape shape(s);
    const float frontArch = shape.frontAxle + s.tyreFront + 0.12f, rearArch = shape.rearAxle - s.tyreRear - 0.12f;
    auto wide = [&](float arch, float corner) {
        return std::min(shape.half, 0.90f * shape.width.At(arch) + std::max(0.f, corner) - 0.06f);
    };
    const Band front{shape.lipFront - s.nose, source.bumperFront - 0.02f,
                     wide(frontArch, shape.nose - s.sweepFront - frontArch), shape.nose - frontArch},
        rear{shape.lipRear - s.tail, source.bumperRear - 0.02f, wide(rearArch, rearArch - shape.tail - s.sweepRear),
             rearArch - shape.tail};
    if (form == 1)
        MakeSportFront(made, front), MakeSportRear(made, rear);
    else
        MakeClassicFront(made, front), MakeClassicRear(made, rear);
    for (const Panel& lamp : source.panels)
        if (lamp.kind == PanelKind::Headlamp && lamp.outline[0].y < source.bumperFront)
            for (size_t i = kept; i < made.panels.size(); ++i)
                if (made.panels[i].face == Face::Front) KeepClear(made.panels[i], lamp);
    return made;
}

// Triangles never cross a seam in the paint; those of the trim go by their middle, the same in every form.
Split3 TakeBumpers(const Tools::Mesh& mesh, const Shape& shape, const Source& source) {
    Split3 split;
    std::array<Tools::Mesh*, 3> parts{&split.rest, &split.front, &split.rear};
    std::array<std::unordered_map<uint32_t, uint32_t>, 3> places;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        Vector3 middle(0);
        for (int k = 0; k < 3; ++k) middle += mesh.positions[mesh.indices[i + k]] / 3.f;
        int part = FrontBumper(shape, source.bumperFront, middle) < 0 ? 1
                   : RearBumper(shape, source.bumperRear, middle) < 0 ? 2
                                                                      : 0;
        uint32_t corner[3];
        for (int k = 0; k < 3; ++k) {
            uint32_t from = mesh.indices[i + k];
            auto [place, isNew] = places[part].emplace(from, static_cast<uint32_t>(parts[part]->positions.size()));
            if (isNew)
                parts[part]->AddVertex(mesh.positions[from], mesh.normals[from], mesh.uvs[from], mesh.colors[from]);
            corner[k] = place->second;
        }
        parts[part]->AddTriangle(corner[0], corner[1], corner[2]);
    }
    return split;
}

}  // namespace Cars
