#include "tools/cars/Skin.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>
#include <unordered_map>

namespace Cars {

namespace {

uint64_t Key(uint32_t a, uint32_t b) { return a < b ? uint64_t(a) << 32 | b : uint64_t(b) << 32 | a; }

constexpr uint32_t None = UINT32_MAX;

// Drops points that no triangle uses.
Skin Compact(const std::vector<Vector3>& points, std::vector<Skin::Triangle> triangles) {
    Skin result;
    std::vector<uint32_t> place(points.size(), None);
    for (auto& triangle : triangles)
        for (uint32_t& corner : triangle.corner) {
            if (place[corner] == None) {
                place[corner] = static_cast<uint32_t>(result.points.size());
                result.points.push_back(points[corner]);
            }
            corner = place[corner];
        }
    result.triangles = std::move(triangles);
    return result;
}

// Where the line crosses the way from a to b, on the skin.
Vector3 Crossing(Vector3 a, Vector3 b, float valueA, float valueB, const Field& line, const Field& solid) {
    float low = 0, high = 1;
    Vector3 p = a;
    for (int i = 0; i < 8; ++i) {
        float t = low + (high - low) * std::clamp(valueA / (valueA - valueB), 0.05f, 0.95f);
        p = OnSkin(solid, a + (b - a) * t);
        float value = line(p);
        if (std::fabs(value) < 2e-5f) break;
        if ((value < 0) == (valueA < 0))
            low = t, valueA = value;
        else
            high = t, valueB = value;
    }
    return p;
}

}  // namespace

void Skin::Quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d, Zone zone) {
    triangles.push_back({{a, b, c}, zone});
    triangles.push_back({{a, c, d}, zone});
}

void Skin::Append(const Skin& other) {
    auto first = static_cast<uint32_t>(points.size());
    points.insert(points.end(), other.points.begin(), other.points.end());
    for (Triangle t : other.triangles) {
        for (uint32_t& corner : t.corner) corner += first;
        triangles.push_back(t);
    }
}

Skin Skin::Joined() const {
    std::map<std::tuple<float, float, float>, uint32_t> first;
    Skin result = *this;
    for (auto& t : result.triangles)
        for (uint32_t& corner : t.corner) {
            Vector3 p = points[corner];
            corner = first.emplace(std::tuple(p.x, p.y, p.z), corner).first->second;
        }
    result.WeldBorder();
    for (int round = 0; round < 6 && result.SplitAtNeighbours(); ++round) {
    }
    return Compact(points, std::move(result.triangles));
}

// Where two cuts meet, the same corner was found twice, a hair's breadth apart: a dark dot would blink in that crack.
void Skin::WeldBorder() {
    constexpr float hair = 2.5e-5f;  // metres; wider ones would part the rolled edges of the arches from the paint
    std::set<uint32_t> corners;
    for (auto& edge : Border()) corners.insert({edge.from, edge.to});
    std::map<uint32_t, uint32_t> first;
    for (uint32_t corner : corners)
        for (uint32_t other : corners) {
            if (other >= corner) break;
            if (!first.contains(other) && Distance(points[other], points[corner]) < hair) first[corner] = other;
        }
    for (auto& t : triangles)
        for (uint32_t& corner : t.corner)
            if (auto found = first.find(corner); found != first.end()) corner = found->second;
    std::erase_if(triangles, [](const Triangle& t) {
        return t.corner[0] == t.corner[1] || t.corner[1] == t.corner[2] || t.corner[2] == t.corner[0];
    });
}

// Where a neighbour was cut, its new corner lies on the edge of a triangle that knows nothing of it.
bool Skin::SplitAtNeighbours() {
    std::map<uint64_t, uint32_t> cuts;
    std::vector<Edge> border = Border();
    std::set<std::pair<uint32_t, uint32_t>> links;
    for (auto& edge : border) links.emplace(edge.from, edge.to);
    for (auto& edge : border) {
        Vector3 a = points[edge.from], way = points[edge.to] - a;
        float length = Length(way), best = 1;
        for (auto& other : border) {
            if (other.from == edge.from || other.from == edge.to) continue;
            Vector3 p = points[other.from] - a;
            float t = Dot(p, way) / (length * length);
            float off = Length(p - way * t) / (length * std::min(1.f, 8 * t * (1 - t)));
            if (t < 0.001f || t > 0.999f || off > 0.30f) continue;
            // Around a corner of the car the new point lies far off the edge, but the crack's other side leads to it.
            int known =
                off > 0.06f ? links.contains({edge.to, other.from}) + links.contains({other.from, edge.from}) : 0;
            if (off > 0.06f + 0.12f * known) continue;
            if (std::fabs(t - 0.5f) < best) best = std::fabs(t - 0.5f), cuts[Key(edge.from, edge.to)] = other.from;
        }
    }
    if (cuts.empty()) return false;
    for (size_t i = triangles.size(); i-- > 0;)
        for (int side = 0; side < 3; ++side) {
            auto [a, b, c] = std::tuple(triangles[i].corner[side], triangles[i].corner[(side + 1) % 3],
                                        triangles[i].corner[(side + 2) % 3]);
            auto cut = cuts.find(Key(a, b));
            if (cut == cuts.end() || cut->second == c) continue;
            Zone zone = triangles[i].zone;
            triangles[i] = {{a, cut->second, c}, zone};
            triangles.push_back({{cut->second, b, c}, zone});
            break;
        }
    return true;
}

std::vector<Skin::Edge> Skin::Border() const {
    std::map<uint64_t, std::pair<int, Edge>> uses;
    for (auto& t : triangles)
        for (int i = 0; i < 3; ++i) {
            Edge edge{t.corner[i], t.corner[(i + 1) % 3]};
            auto& use = uses[Key(edge.from, edge.to)];
            ++use.first;
            use.second = edge;
        }
    std::vector<Edge> border;
    for (auto& [key, use] : uses)
        if (use.first == 1 && std::max(points[use.second.from].x, points[use.second.to].x) > 1e-4f)
            border.push_back(use.second);
    return border;
}

void Skin::FaceOutwards(const Field& solid) {
    for (auto& t : triangles) {
        Vector3 a = points[t.corner[0]], b = points[t.corner[1]], c = points[t.corner[2]];
        if (Dot(Cross(b - a, c - a), Gradient(solid, (a + b + c) / 3.f)) < 0) std::swap(t.corner[1], t.corner[2]);
    }
}

Skin Refine(const Skin& skin, const Field& line, const Field& solid, float longest, float thin) {
    Skin result = skin;
    for (int round = 0; round < 4; ++round) {
        std::vector<float> values;
        for (auto& p : result.points) values.push_back(line(p));
        // A corner of the line that lies on an edge between two points beyond it would be cut off.
        auto slips = [&](uint32_t a, uint32_t b, float length) {
            return length > 0.25f * longest && std::min(values[a], values[b]) > 0 &&
                   line((result.points[a] + result.points[b]) / 2.f) < 0;
        };
        std::unordered_map<uint64_t, uint32_t> middles;
        for (auto& t : result.triangles) {
            float low = 9, high = -9, nearest = 9;
            for (uint32_t corner : t.corner) {
                low = std::min(low, values[corner]), high = std::max(high, values[corner]);
                nearest = std::min(nearest, std::fabs(values[corner]));
            }
            for (int i = 0; i < 3; ++i) {
                uint32_t a = t.corner[i], b = t.corner[(i + 1) % 3];
                float length = Distance(result.points[a], result.points[b]);
                bool isNear = low * high < 0 || nearest < thin * length;
                if (isNear && (length > longest || slips(a, b, length))) middles.emplace(Key(a, b), None);
            }
        }
        if (middles.empty()) break;
        for (auto& [key, middle] : middles) {
            Vector3 a = result.points[key >> 32], b = result.points[key & UINT32_MAX];
            Vector3 p = OnSkin(solid, (a + b) / 2.f);
            if (std::max(a.x, b.x) < 1e-4f) p.x = 0;
            middle = static_cast<uint32_t>(result.points.size());
            result.points.push_back(p);
        }
        std::vector<Skin::Triangle> triangles;
        for (auto& t : result.triangles) {
            uint32_t middle[3];
            int count = 0, at = 0;
            for (int i = 0; i < 3; ++i) {
                auto found = middles.find(Key(t.corner[i], t.corner[(i + 1) % 3]));
                middle[i] = found == middles.end() ? None : found->second;
                count += middle[i] != None;
            }
            if (count == 0) {
                triangles.push_back(t);
                continue;
            }
            // Turned so that the only split edge, or the only whole one, comes last.
            for (int i = 0; i < 3; ++i)
                if (count == 3 || (middle[i] != None) == (count == 1)) at = (i + 1) % 3;
            uint32_t a = t.corner[at], b = t.corner[(at + 1) % 3], c = t.corner[(at + 2) % 3];
            uint32_t ab = middle[at], bc = middle[(at + 1) % 3], ca = middle[(at + 2) % 3];
            auto add = [&](uint32_t p, uint32_t q, uint32_t r) { triangles.push_back({{p, q, r}, t.zone}); };
            if (count == 1)
                add(a, b, ca), add(b, c, ca);
            else if (count == 2)
                add(ab, b, bc), add(a, ab, bc), add(a, bc, c);
            else
                add(a, ab, ca), add(ab, b, bc), add(ca, bc, c), add(ab, bc, ca);
        }
        result.triangles = std::move(triangles);
    }
    return result;
}

Halves Split(const Skin& skin, const Field& line, const Field& solid) {
    std::vector<Vector3> points = skin.points;
    std::vector<float> values;
    for (auto& p : points) values.push_back(line(p));
    std::unordered_map<uint64_t, uint32_t> crossings;
    auto crossing = [&](uint32_t a, uint32_t b) {
        auto [found, isNew] = crossings.emplace(Key(a, b), static_cast<uint32_t>(points.size()));
        if (isNew) {
            if (a > b) std::swap(a, b);
            Vector3 p = Crossing(points[a], points[b], values[a], values[b], line, solid);
            if (std::max(points[a].x, points[b].x) < 1e-4f) p.x = 0;
            points.push_back(p);
        }
        return found->second;
    };
    std::vector<Skin::Triangle> parts[2];
    for (auto& t : skin.triangles) {
        int inside = 0, alone = 0;
        for (uint32_t corner : t.corner) inside += values[corner] < 0;
        if (inside == 0 || inside == 3) {
            parts[inside == 0].push_back(t);
            continue;
        }
        for (int i = 0; i < 3; ++i)
            if ((values[t.corner[i]] < 0) == (inside == 1)) alone = i;
        uint32_t a = t.corner[alone], b = t.corner[(alone + 1) % 3], c = t.corner[(alone + 2) % 3];
        uint32_t ab = crossing(a, b), ca = crossing(c, a);
        auto& near = parts[inside == 1 ? 0 : 1];
        auto& far = parts[inside == 1 ? 1 : 0];
        near.push_back({{a, ab, ca}, t.zone});
        far.push_back({{ab, b, c}, t.zone});
        far.push_back({{ab, c, ca}, t.zone});
    }
    return {Compact(points, std::move(parts[0])), Compact(points, std::move(parts[1]))};
}

namespace {

// Keeps the points that lie farther than the tolerance from the straight between those kept.
void Thin(const std::vector<Vector3>& chain, size_t from, size_t to, float tolerance, std::vector<Vector3>& kept) {
    float farthest = 0;
    size_t at = from;
    Vector3 along = Normalized(chain[to] - chain[from]);
    for (size_t i = from + 1; i < to; ++i) {
        float distance = Length(Cross(chain[i] - chain[from], along));
        if (along == Vector3(0)) distance = Distance(chain[i], chain[from]);
        if (distance > farthest) farthest = distance, at = i;
    }
    if (farthest > tolerance) {
        Thin(chain, from, at, tolerance, kept);
        Thin(chain, at, to, tolerance, kept);
    } else {
        kept.push_back(chain[to]);
    }
}

}  // namespace

std::vector<std::vector<Vector3>> Trace(const Skin& skin, const Field& line, const Field& solid, float tolerance) {
    Halves halves = Split(skin, line, solid);
    const Skin& inside = halves.inside;
    std::unordered_map<uint32_t, std::vector<uint32_t>> next;
    for (auto& edge : inside.Border()) {
        Vector3 middle = (inside.points[edge.from] + inside.points[edge.to]) / 2.f;
        if (std::fabs(line(inside.points[edge.from])) > 1e-3f || std::fabs(line(inside.points[edge.to])) > 1e-3f ||
            std::fabs(line(middle)) > 0.03f)
            continue;
        next[edge.from].push_back(edge.to);
        next[edge.to].push_back(edge.from);
    }
    std::vector<std::vector<Vector3>> chains;
    auto walk = [&](uint32_t at) {
        std::vector<Vector3> chain{inside.points[at]};
        while (!next[at].empty()) {
            uint32_t to = next[at].back();
            next[at].pop_back();
            auto& back = next[to];
            back.erase(std::find(back.begin(), back.end(), at));
            chain.push_back(inside.points[to]);
            at = to;
        }
        if (chain.size() < 2) return;
        std::vector<Vector3> kept{chain.front()};
        Thin(chain, 0, chain.size() - 1, tolerance, kept);
        chains.push_back(std::move(kept));
    };
    std::vector<uint32_t> ends, all;
    for (auto& [at, to] : next) (to.size() == 1 ? ends : all).push_back(at);
    std::sort(ends.begin(), ends.end());
    std::sort(all.begin(), all.end());
    for (uint32_t at : ends) walk(at);
    for (uint32_t at : all) walk(at);
    return chains;
}

Skin Loft::ToSkin() const {
    Skin skin;
    auto rows = static_cast<uint32_t>(lines.front().size());
    for (auto& line : lines) skin.points.insert(skin.points.end(), line.begin(), line.end());
    for (uint32_t i = 0; i + 1 < lines.size(); ++i)
        for (uint32_t j = 0; j + 1 < rows; ++j) {
            uint32_t a = i * rows + j;
            Zone zone = zones[i * (rows - 1) + j];
            if (Distance(skin.points[a], skin.points[a + rows]) +
                    Distance(skin.points[a + 1], skin.points[a + rows + 1]) >
                1e-4f)
                skin.Quad(a, a + 1, a + rows + 1, a + rows, zone);
        }
    return skin;
}

}  // namespace Cars
