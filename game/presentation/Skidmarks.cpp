#include "game/presentation/Skidmarks.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(Skidmarks, skidmarksMaterial)

void Skidmarks::ApplySettings() { isEnabled = GlobalData::GameSettings->SkidmarksEnabled; }
void Skidmarks::OnEnabled() { Listen(EventManager::Instance(), SettingsChangedEvent::ID, &Skidmarks::ApplySettings); }

void Skidmarks::OnStart() {
    Object().SetPosition(Vector3(0));  // marks stand in the world
    Object().SetRotation(NoRotation);
    marksMesh = New<Mesh>();
    marksMesh->vertices.resize(4 * MAX_MARKS);
    marksMesh->normals.resize(4 * MAX_MARKS);
    marksMesh->colors.resize(4 * MAX_MARKS);
    for (uint32_t i = 0; i < MAX_MARKS; ++i) {
        for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)})
            marksMesh->uv.push_back(corner);
        for (uint32_t corner : {0u, 2u, 1u, 2u, 3u, 1u}) marksMesh->triangles.push_back(4 * i + corner);
    }
    auto& renderer = Object().Add<MeshRenderer>();
    renderer.material = skidmarksMaterial;
    renderer.mesh = marksMesh;
    updated = true;
    ApplySettings();
}

int Skidmarks::AddSkidMark(Vector3 position, Vector3 normal, float intensity, int lastIndex) {
    constexpr float MARK_WIDTH = 0.35f, GROUND_OFFSET = 0.02f, MIN_DISTANCE = 0.25f;
    if (!isEnabled || !marksMesh || intensity < 0) return None;
    MarkSection* last = lastIndex == None ? nullptr : &skidmarks[static_cast<size_t>(lastIndex)];
    if (last && Distance(position, last->Pos) < MIN_DISTANCE) return lastIndex;

    MarkSection& section = skidmarks[static_cast<size_t>(markIndex)];
    section.Pos = position + normal * GROUND_OFFSET;
    section.Normal = normal;
    section.Intensity = static_cast<uint8_t>(Clamp01(intensity) * 255);
    section.LastIndex = lastIndex;
    if (last) {
        Vector3 side = Normalized(Cross(section.Pos - last->Pos, normal)) * (MARK_WIDTH / 2);
        section.Posl = section.Pos + side;
        section.Posr = section.Pos - side;
        if (last->LastIndex == None) {  // only now it is known which way the mark leads
            last->Posl = section.Posl;
            last->Posr = section.Posr;
        }
        UpdateQuad(markIndex);
    }
    return std::exchange(markIndex, (markIndex + 1) % MAX_MARKS);
}

void Skidmarks::UpdateQuad(int index) {
    const MarkSection& now = skidmarks[static_cast<size_t>(index)];
    const MarkSection& before = skidmarks[static_cast<size_t>(now.LastIndex)];
    auto set = [&, corner = static_cast<size_t>(4 * index)](Vector3 place, const MarkSection& of) mutable {
        marksMesh->vertices[corner] = place;
        marksMesh->normals[corner] = of.Normal;
        marksMesh->colors[corner] = Mesh::Pack({0, 0, 0, static_cast<float>(of.Intensity) / 255});
        ++corner;
    };
    set(before.Posl, before);
    set(before.Posr, before);
    set(now.Posl, now);
    set(now.Posr, now);
    updated = true;
}

void Skidmarks::OnLateFrame() {
    if (std::exchange(updated, false)) marksMesh->Changed();
}

}  // namespace Game
