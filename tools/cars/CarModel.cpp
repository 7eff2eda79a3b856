#include "tools/cars/CarModel.h"

#include <LinearMath/btConvexHullComputer.h>

#include <cmath>

#include "tools/cars/Builder.h"
#include "tools/cars/Bumpers.h"

namespace Cars {

namespace {

std::string Numbered(const std::string& name, int index) { return index ? name + ".00" + std::to_string(index) : name; }

// The convex hull of both solids. Few points are enough for contacts and for the shadow.
Tools::Mesh Collider(const Shape& shape) {
    std::vector<btVector3> cloud;
    Loft body = LoftBody(shape, 1), cabin = LoftCabin(shape, 1);
    for (const Loft* loft : {&body, &cabin})
        for (size_t i = 0; i < loft->lines.size(); i += 3)
            for (size_t j = 1; j < loft->lines[i].size(); j += 3) {
                Vector3 p = loft->lines[i][j];
                for (float side : {1.f, -1.f}) cloud.emplace_back(p.x * side, p.y, p.z);
            }
    btConvexHullComputer hull;
    hull.compute(&cloud[0].getX(), sizeof(btVector3), static_cast<int>(cloud.size()), 0, 0);
    Tools::Mesh mesh;
    Vector3 middle(0);
    for (int i = 0; i < hull.vertices.size(); ++i) {
        auto& v = hull.vertices[i];
        middle += Vector3(v.x(), v.y(), v.z()) / static_cast<float>(hull.vertices.size());
    }
    for (int i = 0; i < hull.vertices.size(); ++i) {
        Vector3 p(hull.vertices[i].x(), hull.vertices[i].y(), hull.vertices[i].z());
        mesh.AddVertex(p, Normalized(p - middle));
    }
    for (int face = 0; face < hull.faces.size(); ++face) {
        const auto* first = &hull.edges[hull.faces[face]];
        auto start = static_cast<uint32_t>(first->getSourceVertex());
        for (const auto* edge = first->getNextEdgeOfFace(); static_cast<uint32_t>(edge->getTargetVertex()) != start;
             edge = edge->getNextEdgeOfFace()) {
            auto a = static_cast<uint32_t>(edge->getSourceVertex()), b = static_cast<uint32_t>(edge->getTargetVertex());
            Vector3 normal =
                Cross(mesh.positions[a] - mesh.positions[start], mesh.positions[b] - mesh.positions[start]);
            if (Dot(normal, mesh.positions[start] - middle) < 0) std::swap(a, b);
            mesh.AddTriangle(start, a, b);
        }
    }
    return mesh;
}

// A box around the lamps of one end, for touches in the garage.
Tools::Mesh LightCollider(const Shape& shape, const std::vector<Vector3>& lights, float end) {
    Vector3 low(-shape.half, 9, 0), high(shape.half, 0, 0);
    for (Vector3 p : lights) low.y = std::min(low.y, p.y - 0.12f), high.y = std::max(high.y, p.y + 0.12f);
    float inner = end > 0 ? end - 0.5f : end + 0.4f;
    Writer writer;
    writer.Box({0, (low.y + high.y) / 2, (end + inner) / 2}, {2 * shape.half, high.y - low.y, std::fabs(end - inner)},
               0);
    return writer.mesh;
}

Tools::Mesh GroundShadow(const Shape& shape) {
    Tools::Mesh mesh;
    float x = shape.half + ShadowMargin, z = shape.size.length / 2 + ShadowMargin,
          middle = (shape.nose + shape.tail) / 2;
    for (int i = 0; i < 4; ++i) {
        float u = static_cast<float>(i & 1), v = static_cast<float>(i >> 1);
        mesh.AddVertex({(2 * u - 1) * x, 0.012f, middle + (2 * v - 1) * z}, Up, {u, v});
    }
    mesh.AddTriangle(0, 2, 3);
    mesh.AddTriangle(0, 3, 1);
    return mesh;
}

// How far out the fender reaches right above a tyre.
float Fender(const Shape& shape, float axle, float radius) {
    float x = shape.half;
    while (x > 0 && shape.Body({x, 2 * radius + 0.04f, axle}) > 0) x -= 0.002f;
    return x;
}

void AddWheelMarkers(Tools::Model& model, const Shape& shape) {
    const Proportions& s = shape.size;
    for (const char* corner : {"FL", "FR", "RL", "RR"}) {
        bool front = corner[0] == 'F', right = corner[1] == 'R';
        float radius = front ? s.tyreFront : s.tyreRear, width = front ? s.tyreWidthFront : s.tyreWidthRear;
        float axle = front ? shape.frontAxle : shape.rearAxle;
        float flank = front ? shape.half * s.widthNose - 0.015f : shape.half * s.widthRear - 0.035f;
        // A low car leans in above its wheels: the tyre would come out through the fender.
        float x = std::min(flank, Fender(shape, axle, radius) + 0.01f) - width / 2;
        Vector3 position(right ? x : -x, radius, axle);
        // Rear tyres are wider by the car's configuration, not by its model.
        Vector3 scale(radius / WheelRadius, radius / WheelRadius, s.tyreWidthFront / WheelWidth);
        Quaternion outwards = AngleAxis(right ? 90.f : -90.f, Up);
        model.Add({std::string("position_wheel") + corner, -1, -1, "", position, outwards, scale});
        // The left caliper stands on its head, which puts both at the same side of the axle.
        if (!right) outwards = outwards * AngleAxis(180, Forward);
        model.Add({std::string("position_breaks") + corner, -1, -1, "", position, outwards, scale});
    }
}

}  // namespace

// The paint and the trim of a bumper: "bumperF_001_lod0" and "bumperF_001_trim_lod0".
static void AddBumpers(Tools::Model& model, const Split3& paint, const Split3& trim, int form, const std::string& lod) {
    std::string number = "_00" + std::to_string(form);
    model.Add({"bumperF" + number + lod}, paint.front);
    model.Add({"bumperF" + number + "_trim" + lod}, trim.front);
    model.Add({"bumperR" + number + lod}, paint.rear);
    model.Add({"bumperR" + number + "_trim" + lod}, trim.rear);
}

Tools::Model MakeCar(const Source& source) {
    Tools::Model model;
    for (int detail : {0, 1}) {
        Builder car(source, detail);
        std::string lod = "_lod" + std::to_string(detail);
        Split3 paint = TakeBumpers(car.paint.mesh, car.shape, source);
        Split3 trim = TakeBumpers(car.exterior.mesh, car.shape, source);
        model.Add({"body" + lod}, paint.rest);
        model.Add({"exterior" + lod}, trim.rest);
        AddBumpers(model, paint, trim, 0, lod);
        for (int form = 1; form < BumperForms; ++form) {
            Source changed = WithBumpers(source, form);
            Builder other(changed, detail);
            AddBumpers(model, TakeBumpers(other.paint.mesh, other.shape, source),
                       TakeBumpers(other.exterior.mesh, other.shape, source), form, lod);
        }
        model.Add({"glass" + lod}, car.glass.mesh);
        model.Add({"interior" + lod}, car.interior.mesh);
        model.Add({"lights" + lod}, car.lights.mesh);
        model.Add({"lights_glass" + lod}, car.lightsGlass.mesh);
        if (detail) continue;

        const Shape& shape = car.shape;
        model.Add({"collider"}, Collider(shape));
        model.Add({"collider_lightF"}, LightCollider(shape, car.frontLights, shape.nose));
        model.Add({"collider_lightR"}, LightCollider(shape, car.rearLights, shape.tail));
        model.Add({"shadow_ao"}, GroundShadow(shape));
        AddWheelMarkers(model, shape);
        for (bool front : {true, false}) {
            // One flare a side, where the outermost lamp sits.
            Vector3 light(0);
            for (Vector3 p : front ? car.frontLights : car.rearLights)
                if (p.x > light.x) light = p;
            for (float side : {-1.f, 1.f})
                model.Add({Numbered(front ? "position_lightF" : "position_lightR", side > 0),
                           -1,
                           -1,
                           "",
                           {side * light.x, light.y, light.z + (front ? 0.02f : -0.02f)},
                           front ? NoRotation : AngleAxis(180, Up)});
        }
        int index = 0;
        for (Vector2 exhaust : source.exhausts)
            for (float side : {-1.f, 1.f})
                model.Add({Numbered("position_exhaust", index++),
                           -1,
                           -1,
                           "",
                           {side * exhaust.x, exhaust.y, car.Mouth(exhaust).z},
                           AngleAxis(180, Up)});
        model.Add({"position_number", -1, -1, "", car.platePosition, car.plateRotation});
        model.Add({"position_rotation"});
    }
    return model;
}

}  // namespace Cars
