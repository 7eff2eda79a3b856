#pragma once

#include "engine/draw/CameraView.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Surroundings drawn around a point, for things that mirror them: a material's _Cube, or the whole scene's with
// Environment::SetDrawnReflection.
class RenderCube : public Texture {
public:
    static constexpr unsigned AllFaces = 63;  // bits in the order +x -x +y -y +z -z
    explicit RenderCube(int side);
    // Layers, distances, sky and what is left out come from the view; its place and direction don't count.
    void Draw(Vector3 from, CameraView view, float near, float far, unsigned faces = AllFaces);

private:
    void Create() override;
};

}  // namespace Engine
