#include "engine/draw/LineRenderer.h"

#include <algorithm>

#include "engine/core/Time.h"

namespace Engine {

FIELDS(LineRenderer, points, worldPoints, closed, startWidth, endWidth, startColor, endColor)
FIELDS(TrailRenderer, time, pointDistance)

void LineRenderer::OnEnabled() {
    if (!mesh) mesh = New<Mesh>();
    MeshRenderer::OnEnabled();
    Changed();
}

void LineRenderer::SetPoints(List<Vector3> to) {
    points = std::move(to);
    Changed();
}

void LineRenderer::Changed() {
    if (!mesh) return;  // not yet created
    inWorld = worldPoints;
    size_t count = points.size() < 2 ? 0 : points.size() + closed;
    mesh->vertices.clear(), mesh->normals.clear(), mesh->uv.clear(), mesh->uv2.clear(), mesh->colors.clear();
    mesh->triangles.clear();
    auto point = [&](size_t i) { return points[i % points.size()]; };
    for (size_t i = 0; i < count; ++i) {
        float along = static_cast<float>(i) / static_cast<float>(count - 1);
        Vector3 before = i > 0 ? point(i - 1) : closed ? points[points.size() - 1] : point(0);
        Vector3 after = i + 1 < count ? point(i + 1) : closed ? point(1) : point(i);
        for (float side : {0.f, 1.f}) {
            mesh->vertices.push_back(point(i));
            mesh->normals.push_back(Normalized(after - before));
            mesh->uv.push_back({along, side});
            mesh->uv2.push_back({Lerp(startWidth, endWidth, along), 0});
            mesh->colors.push_back(Mesh::Pack(Lerp(startColor, endColor, along)));
        }
        auto last = static_cast<uint32_t>(i * 2);
        if (i > 0) mesh->triangles.insert(mesh->triangles.end(), {last - 2, last - 1, last, last, last - 1, last + 1});
    }
    mesh->Changed();
    float half = std::max(startWidth, endWidth) / 2;
    mesh->bounds.min -= half, mesh->bounds.max += half;
}

void TrailRenderer::OnLateFrame() {
    Vector3 now = Object().Position();
    double oldest = Time::Game() - time;
    // The first point is where the object is; it stays behind as soon as it is far enough from the one before.
    if (points.size() < 2 || Distance(points[0], points[1]) >= pointDistance) {
        points.insert(points.begin(), now);
        born.insert(born.begin(), Time::Game());
    }
    points[0] = now, born[0] = Time::Game();
    while (points.size() > 1 && born.back() < oldest) points.pop_back(), born.pop_back();
    Changed();
}

void TrailRenderer::Clear() {
    points.clear(), born.clear();
    Changed();
}

void TrailRenderer::OnDisabled() {
    Clear();
    LineRenderer::OnDisabled();
}

}  // namespace Engine
