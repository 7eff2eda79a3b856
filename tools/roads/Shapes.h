#pragma once

#include <functional>
#include <vector>

#include "tools/common/ModelFile.h"
#include "tools/roads/RoadLine.h"

// Simple bodies of coloured faces, the stuff that everything beside the road is made of.
namespace Tools {

struct Paint {
    Engine::Vector3 color{1};  // plain 0..1
    float glow = 0;            // shines at any time
    float lamp = 0;            // shines when it gets dark
};
Paint Rgb(uint32_t hex, float glow = 0, float lamp = 0);
Paint Shaded(Paint paint, float factor);  // a darker or lighter tone of it

// A flat face; its corners run clockwise when seen from the front.
void AddFace(Mesh& mesh, const std::vector<Engine::Vector3>& corners, Paint paint);

enum Faces { Left = 1, RightSide = 2, Bottom = 4, Top = 8, Back = 16, Front = 32, AllFaces = 63, Standing = 59 };
// The sides that a driver sees of a thing beside the road that stands along it; 1: on the right, -1: on the left.
constexpr int SeenFromRoad(int side) { return Back | Front | (side > 0 ? Left : RightSide); }
void AddBox(Mesh& mesh, const Placement& place, Engine::Vector3 low, Engine::Vector3 high, Paint paint,
            int faces = AllFaces);

// A pipe along the path; the radius goes from the first to the second.
void AddPipe(Mesh& mesh, const std::vector<Engine::Vector3>& path, float first, float last, int sides, Paint paint);
// The same, so thin that "Scene/Prop" has to widen it to a pixel from afar. It shines in the dark at most.
void AddRod(Mesh& mesh, const std::vector<Engine::Vector3>& path, float first, float last, int sides, Paint paint);

struct Ring {
    float height, half, deep, forth = 0;  // half as wide and as deep as the oval; how far to the front it lies
};
Engine::Vector3 RingCorner(const Placement& place, const Ring& ring, int corner, int sides);  // 0 is right in front
// A rounded body that stands upright, through its rings from below to above; open at both ends, as a pipe is.
void AddRings(Mesh& mesh, const Placement& place, const std::vector<Ring>& rings, int sides, Paint paint);

// A body with the given side view (y over z, clockwise seen from the left), from -half to +half in x.
void AddProfile(Mesh& mesh, const Placement& place, const std::vector<Engine::Vector2>& outline, float half,
                Paint paint);

struct Rib {
    float z, half, low, high;
};
// A rounded body over its ribs, from the rear to the front. `lean` draws its sides in towards the top; the paint is
// told the strip (0 to 5, from the bottom; 3 for the ends) and the rib behind it. Unseen faces can be left out.
void AddShell(Mesh& mesh, const Placement& place, const std::vector<Rib>& ribs, float lean,
              const std::function<Paint(int strip, int rib)>& paint, int faces = AllFaces);

}  // namespace Tools
