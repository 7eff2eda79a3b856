#include "tools/roads/Plants.h"

#include <algorithm>
#include <cmath>

namespace Tools {

using namespace Engine;

namespace {

struct Leaf {
    Vector3 color;
    float sway, through;
};

uint32_t Vertex(Mesh& mesh, Vector3 position, Vector3 normal, const Leaf& leaf) {
    return static_cast<uint32_t>(
        mesh.AddVertex(position, Normalized(normal), {leaf.sway, leaf.through}, Vector4(leaf.color, 0)));
}

void Trunk(Mesh& mesh, const std::vector<Vector3>& path, float thick, float thin, int sides, Vector3 color) {
    size_t first = mesh.positions.size();
    AddPipe(mesh, path, thick, thin, sides, {color});
    for (size_t i = first; i < mesh.positions.size(); ++i) {
        size_t ring = (i - first) / sides;
        mesh.uvs[i] = {0.12f * ring * ring / float(path.size() * path.size()), 0};
        mesh.colors[i] = Vector4(color * (ring % 2 ? 0.82f : 1.f), 0);
    }
}

// One frond: a bent rib with drooping leaflets on both sides. They share the rib's points.
void Frond(Mesh& mesh, Vector3 root, Vector3 out, float length, float lift, int parts, float width, Vector3 color) {
    Vector3 side = Normalized(Cross(Up, out));
    auto rib = [&](float t) {
        return root + out * (length * t * (1 - 0.16f * t)) + Up * (lift * t - (lift + 0.62f * length) * t * t);
    };
    uint32_t first = 0;
    for (int i = 0; i <= parts; ++i) {
        float t = float(i) / parts;
        uint32_t point = Vertex(mesh, rib(t), Up + out * 0.3f, {color * (0.40f + 0.40f * t), 0.10f + 0.32f * t, 0.4f});
        if (i == 0) first = point;
    }
    for (uint32_t i = 0; i < static_cast<uint32_t>(parts); ++i) {
        float t = (i + 0.7f) / parts, reach = width * std::sin(Pi * std::min(0.98f, 0.16f + 0.78f * t));
        for (int hand : {-1, 1}) {
            Vector3 tip = rib(std::min(1.f, t + 0.14f)) + side * (hand * reach) - Up * (reach * (0.55f + 0.35f * t));
            Vector3 normal = Up * 0.8f + side * (hand * 0.45f) + out * 0.25f;
            uint32_t end =
                Vertex(mesh, tip, normal, {color * ((i % 2 ? 0.72f : 1.05f) + 0.35f * t), 0.16f + 0.32f * t, 0.7f});
            mesh.AddTriangle(first + i, first + i + 1, end);
        }
    }
}

// A rough ball of leaves, lighter above.
void Crown(Mesh& mesh, Vector3 centre, Vector3 size, uint32_t seed, int detail, Vector3 color, float sway) {
    int rings = detail == 2 ? 5 : detail == 1 ? 4 : 3, sides = detail == 2 ? 8 : detail == 1 ? 6 : 4;
    auto first = static_cast<uint32_t>(mesh.positions.size());
    for (int r = 0; r <= rings; ++r)
        for (int s = 0; s < sides; ++s) {
            float fall = Pi * r / rings, turn = 2 * Pi * (s + 0.5f * (r % 2)) / sides;
            Vector3 out(std::sin(fall) * std::cos(turn), std::cos(fall), std::sin(fall) * std::sin(turn));
            float bump =
                r == 0 || r == rings ? 0.92f : 0.80f + 0.42f * Noise(out.x * 3 + seed, out.z * 3 + out.y * 2, seed);
            float light = 0.55f + 0.5f * Smooth(-0.9f, 0.8f, out.y) + 0.25f * (bump - 1);
            Vertex(mesh, centre + out * size * bump, out + Up * 0.3f, {color * light, sway, 0.35f});
        }
    for (int r = 0; r < rings; ++r)
        for (int s = 0; s < sides; ++s) {
            uint32_t a = first + r * sides + s, b = first + r * sides + (s + 1) % sides, c = a + sides, d = b + sides;
            if (r) mesh.AddTriangle(a, b, c);
            if (r + 1 < rings) mesh.AddTriangle(b, d, c);
        }
}

Vector3 Tint(Random& random, uint32_t from, uint32_t to) { return Lerp(Rgb(from).color, Rgb(to).color, random.Unit()); }

}  // namespace

void AddPalm(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail) {
    Random random(seed);
    float lean = random.Range(0.02f, 0.16f) * height, turn = random.Range(0, 2 * Pi);
    Vector3 aside(std::cos(turn) * lean, 0, std::sin(turn) * lean);
    Vector3 color = Tint(random, 0x35501F, 0x586B2E), bark = Tint(random, 0x54402F, 0x6E5642);
    int bends = detail == 2 ? 6 : detail == 1 ? 2 : 1;
    std::vector<Vector3> path;
    for (int i = 0; i <= bends; ++i) {
        float t = float(i) / bends;
        path.push_back(place.origin + Up * (height * t - 0.15f) + aside * (t * t));
    }
    Trunk(mesh, path, 0.21f, 0.13f, detail ? 5 : 3, bark);
    // The same fronds in all levels, so that a palm keeps its shape when the road changes between them.
    constexpr int Fronds = 11;
    static constexpr int leaflets[] = {2, 4, 8};
    float reach = 2.6f + height * 0.16f;
    for (int i = 0; i < Fronds; ++i) {
        float angle = 2 * Pi * (i + 0.35f * random.Unit()) / Fronds + turn;
        float length = reach * random.Range(0.86f, 1.12f),
              lift = length * random.Range(0.28f, 0.62f) * (i % 3 == 0 ? 1.5f : 1);
        const bool isFar = detail == 0;
        if (isFar && i % 2) continue;  // the others are as much wider
        Frond(mesh, path.back(), {std::cos(angle), 0, std::sin(angle)}, length, lift, leaflets[detail],
              isFar ? 1.25f : 0.72f, color);
    }
}

void AddPine(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail) {
    Random random(seed);
    Vector3 color = Tint(random, 0x20392A, 0x3C5632), bark = Rgb(0x5B4636).color;
    float width = height * random.Range(0.19f, 0.27f);
    if (detail)
        Trunk(mesh, {place.origin - Up * 0.3f, place.origin + Up * (height * 0.3f)}, 0.022f * height, 0.016f * height,
              detail == 2 ? 5 : 3, bark);
    constexpr int Tiers = 5;  // in all levels, as a palm's fronds; seen from far away each is a pyramid
    static constexpr uint32_t sides[] = {3, 6, 14};
    const uint32_t corners = sides[detail];
    for (int i = 0; i < Tiers; ++i) {
        float t = float(i) / Tiers, next = float(i + 1) / Tiers;
        float low = height * (0.13f + 0.87f * t), top = height * std::min(1.f, 0.13f + 0.87f * next + 0.10f * (1 - t));
        float radius = width * std::pow(1 - t, 0.85f) + 0.04f * height;
        float turn = random.Range(0, 2 * Pi);
        // A skirt of branches: the tips hang, the gaps between them lie higher and darker.
        uint32_t peak =
            Vertex(mesh, place.origin + Up * top, Up, {color * (0.85f + 0.35f * t), 0.05f + 0.1f * t, 0.1f});
        for (uint32_t k = 0; k < corners; ++k) {
            const bool isGap = detail && k % 2;
            float angle = turn + 2 * Pi * k / corners, far = isGap ? 0.62f : random.Range(0.88f, 1.14f);
            Vector3 out(std::cos(angle), 0, std::sin(angle));
            float hang = isGap ? 0.10f : -0.05f, light = isGap ? 0.45f : detail ? 1.05f : 0.75f;
            Vertex(mesh, place.origin + out * (radius * far) + Up * (low + hang * height * 0.5f), out + Up * 0.55f,
                   {color * light, 0.05f + 0.1f * t, 0.1f});
        }
        for (uint32_t k = 0; k < corners; ++k) mesh.AddTriangle(peak, peak + 1 + (k + 1) % corners, peak + 1 + k);
    }
}

void AddLeafTree(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail) {
    Random random(seed);
    Vector3 color = Tint(random, 0x48602A, 0x6B743C);
    Trunk(mesh, {place.origin - Up * 0.2f, place.origin + Up * (height * 0.55f)}, 0.17f, 0.1f, detail == 2 ? 5 : 3,
          Rgb(0x68503C).color);
    Vector3 middle = place.origin + Up * (height * 0.66f);
    float wide = height * random.Range(0.26f, 0.34f);
    Crown(mesh, middle, {wide, height * 0.34f, wide}, seed, detail, color, 0.12f);
    for (int i = 0; i < detail; ++i) {
        float angle = random.Range(0, 2 * Pi);
        Vector3 aside(std::cos(angle) * wide * 0.65f, random.Range(-0.12f, 0.05f) * height,
                      std::sin(angle) * wide * 0.65f);
        Crown(mesh, middle + aside, Vector3(wide * 0.68f), seed + i + 1, detail - 1, color * random.Range(0.88f, 1.1f),
              0.12f);
    }
}

void AddRock(Mesh& mesh, const Placement& place, float width, uint32_t seed, int detail) {
    Random random(seed);
    Crown(mesh, place.Point(0, width * 0.1f, 0), {width * 0.6f, width * 0.38f, width * 0.5f}, seed,
          std::max(0, detail - 1), Tint(random, 0x6E6A62, 0x8C8578), 0);
}

void AddBush(Mesh& mesh, const Placement& place, float width, uint32_t seed, int detail) {
    Random random(seed);
    Crown(mesh, place.Point(0, width * 0.28f, 0), {width * 0.6f, width * 0.42f, width * 0.6f}, seed,
          std::max(0, detail - 1), Tint(random, 0x3B551F, 0x5F6D2C), 0.03f);
}

namespace {

class Gardener {
public:
    Gardener(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land)
        : scenery(scenery), line(line), land(land), random(plan.seed * 31 + 7) {}

    void Plant() {
        for (int side : {-1, 1}) {
            Row(side);
            Woods(side);
            FarWoods(side);
        }
    }

private:
    // Palms stand in a row on the promenade, closer by the sea than in front of the houses.
    void Row(int side) {
        for (float along = line.First() + 8; along < line.Last(); along += random.Range(9, 17)) {
            auto kind = land.Kind(along, side);
            if (kind == LandKind::Town && random.Chance(0.42f)) along += random.Range(6, 12);
            if (kind != LandKind::Sea && kind != LandKind::Town) continue;
            float sideways = kind == LandKind::Sea ? random.Range(11.2f, 13.6f) : random.Range(11.0f, 12.0f);
            Add(AddPalm, along, sideways * side,
                kind == LandKind::Sea ? random.Range(7, 11.5f) : random.Range(6.5f, 9));
            if (kind == LandKind::Sea && random.Chance(0.3f))
                Add(AddBush, along + 3, 15.5f * side, random.Range(1.2f, 2.4f));
        }
    }

    void Woods(int side) {
        for (float along = line.First(); along < line.Last(); along += 3.1f) {
            auto kind = land.Kind(along, side);
            float dense = kind == LandKind::Forest   ? 1
                          : kind == LandKind::Hills  ? 0.55f
                          : kind == LandKind::Valley ? 0.4f
                          : kind == LandKind::Meadow ? 0.16f
                                                     : 0;
            if (!random.Chance(dense)) continue;
            // Trees stand closer together near the road, where they can be seen.
            float depth = random.Unit(), sideways = (15.5f + 118 * depth * depth) * side;
            if (std::abs(sideways) * line.Curvature(along) * side > 0.8f) continue;  // across the middle of a bend
            bool leafy = kind == LandKind::Meadow || random.Chance(kind == LandKind::Forest ? 0.12f : 0.22f);
            if (leafy)
                Add(AddLeafTree, along, sideways, random.Range(5, 9));
            else
                Add(AddPine, along, sideways, random.Range(7, 17));
            if (random.Chance(0.18f)) Add(AddRock, along + 2, random.Range(12, 40) * side, random.Range(0.7f, 3.2f));
            if (random.Chance(0.35f)) Add(AddBush, along + 1, random.Range(11, 17) * side, random.Range(0.8f, 2));
        }
    }

    // On far slopes a tree is four faces, but there must be many.
    void FarWoods(int side) {
        for (float along = line.First(); along < line.Last(); along += 2.2f) {
            auto kind = land.Kind(along, side);
            float dense = kind == LandKind::Forest ? 1 : kind == LandKind::Town || kind == LandKind::Sea ? 0 : 0.6f;
            float sideways = random.Range(110, 330) * side;
            if (!random.Chance(dense) || std::abs(sideways) * line.Curvature(along) * side > 0.8f) continue;
            Vector3 foot = land.Ground(along, sideways);
            if (foot.y < land.Water() + 2 || Noise(foot.x / 55, foot.z / 55, 8) < 0.42f)
                continue;  // they stand in groups
            if (std::abs(line.Find(foot).sideways) < 70) continue;
            foot.y = land.FarHeight(foot) - 0.5f;
            float height = random.Range(9, 17), half = height * 0.2f;
            Vector3 color = Tint(random, 0x2B4526, 0x47602F), top = foot + Up * height;
            if (foot.y < land.Water()) continue;  // the far land is coarser, and the lakes on it are wider
            Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Foliage");
            Vector3 around[] = {{half, 0, half}, {half, 0, -half}, {-half, 0, -half}, {-half, 0, half}};
            for (int i = 0; i < 4; ++i) {
                Vector3 a = around[i], b = around[(i + 1) % 4];
                uint32_t first = Vertex(mesh, top, a + b + Up * half, {color * 1.2f, 0, 0});
                Vertex(mesh, foot + b, a + b + Up * half, {color * 0.8f, 0, 0});
                Vertex(mesh, foot + a, a + b + Up * half, {color * 0.8f, 0, 0});
                mesh.AddTriangle(first, first + 1, first + 2);
            }
        }
    }

    // Whether a tree there stands between the road and a billboard.
    bool Hides(float along, float sideways) const {
        return std::ranges::any_of(scenery.billboards, [&](Vector2 board) {
            float ahead = board.x - along;
            return ahead > -6 && ahead < 42 && sideways * board.y > 0 && std::abs(sideways) < std::abs(board.y) + 7;
        });
    }

    template <class F>
    void Add(F plant, float along, float sideways, float size) {
        Placement place = line.At(along, sideways);
        place.origin = land.Drawn(along, sideways);
        uint32_t seed = static_cast<uint32_t>(random.Range(0, 1e6f));
        if (along <= line.First() || along >= line.Last()) return;  // the ground's edge
        if (place.origin.y < land.Water() || (size > 4 && Hides(along, sideways))) return;
        if (!scenery.plots.Take(PlotOf(plant, place, size))) return;
        Shade(plant, place.origin, size);
        int plainer = std::abs(sideways) > 34;  // deep in the wood nobody counts the branches
        scenery.Add(along, "Scene/Foliage", [&](Mesh& mesh, int detail) {
            if (plant == AddPine && detail == 1) detail = 2;  // it stands out, and would change its shape in sight
            plant(mesh, place, size, seed, std::max(0, detail - plainer));
        });
    }

    // Branches may reach into each other, trunks may not.
    static Plots::Plot PlotOf(decltype(&AddPalm) plant, const Placement& place, float size) {
        if (plant == AddRock) return {"rock", place, Vector2(0.55f, 0.45f) * size};
        if (plant == AddBush) return {"bush", place, Vector2(0.45f) * size};
        return {plant == AddPalm ? "palm" : "tree", place, Vector2(0.25f)};
    }

    void Shade(decltype(&AddPalm) plant, Vector3 foot, float size) {
        if (plant == AddPalm) {
            scenery.shadows.AddPost(foot, size, 0.2f, 0.13f);
            scenery.shadows.AddFronds(foot + Up * (size - 0.6f), 3.4f);
        } else if (plant == AddPine) {
            scenery.shadows.AddPost(foot, size, size * 0.22f, 0.1f);
        } else if (plant == AddLeafTree) {
            scenery.shadows.AddCrown(foot + Up * (size * 0.66f), {size * 0.36f, size * 0.34f, size * 0.36f}, 1.4f);
        }
    }

    Scenery& scenery;
    const RoadLine& line;
    const LandShape& land;
    Random random;
};

}  // namespace

void AddPlants(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    Gardener(scenery, plan, line, land).Plant();
}

}  // namespace Tools
