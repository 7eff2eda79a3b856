#pragma once

#include <array>

#include "engine/draw/MeshRenderer.h"
#include "game/frame/Singleton.h"

namespace Game {

// The tyre marks of all cars of a scene: one mesh, whose oldest pieces are drawn anew for the latest ones.
class Skidmarks : public Singleton<Skidmarks> {
public:
    static constexpr int None = -1;
    Ptr<Material> skidmarksMaterial;

    // Goes on from the section `lastIndex` to a point on the ground, or begins there with None. Returns the section to
    // go on from.
    int AddSkidMark(Vector3 position, Vector3 normal, float intensity, int lastIndex);

    void OnStart() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    TYPE_OF(Skidmarks, Component)

private:
    static constexpr int MAX_MARKS = 512;
    struct MarkSection {
        Vector3 Pos{0}, Normal{0}, Posl{0}, Posr{0};
        uint8_t Intensity = 0;
        int LastIndex = 0;
    };
    void ApplySettings();
    void UpdateQuad(int index);
    std::array<MarkSection, MAX_MARKS> skidmarks;
    int markIndex = 0;
    Ptr<Mesh> marksMesh;
    bool updated = false, isEnabled = true;
};

}  // namespace Game
