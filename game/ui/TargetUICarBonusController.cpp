#include "game/ui/TargetUICarBonusController.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Game {

FIELDS(TargetUICarBonusController, targetTemplate)

namespace {

constexpr float Gap = 5;  // units between markers that would cover each other

void MoveTo(SceneObject& object, Vector2 pixel) {
    Vector3 now = object.Position();
    if (Vector2(now) != pixel) object.SetPosition({pixel, now.z});
}

}  // namespace

void TargetUICarBonusController::CreateMarker(RectTransform* target) {
    if (!target) return;
    SceneObject& made = Instantiate(targetTemplate, &Object());
    markers.push_back({target, &RectTransform::Of(made)});
    MoveTo(made, target->ScreenRect().Centre());
}

void TargetUICarBonusController::ClearMarkers() {
    for (Marker& marker : markers)
        if (marker.rect) marker.rect->Object().Destroy();
    markers.clear();
}

void TargetUICarBonusController::OnLateFrame() {
    std::erase_if(markers, [](const Marker& marker) { return !marker.rect; });
    if (markers.empty()) return;
    const Canvas* canvas = Canvas::Of(Object());
    const float pixelsPerUnit = canvas ? canvas->PixelsPerUnit() : 1;
    const Rect area = RectTransform::Of(Object()).ScreenRect();
    for (const Marker& marker : markers)
        if (marker.target) Point(marker, area, pixelsPerUnit);
    Spread(pixelsPerUnit);
}

void TargetUICarBonusController::Point(const Marker& marker, Rect area, float pixelsPerUnit) {
    const Vector2 target = marker.target->ScreenRect().Centre();
    const float half = marker.rect->Width() * pixelsPerUnit / 2;
    const Vector2 place(Clamp(target.x, area.x + half, area.Right() - half),
                        Clamp(target.y, area.y + half, area.Top() - half));
    SceneObject& object = marker.rect->Object();
    MoveTo(object, place);
    object.Get<CanvasGroup>().SetAlpha(place.y != target.y ? 1 : 0);
    const Vector2 way = target - place;
    if (auto* picture = object.FindInChildren<Image>(); picture && way != Vector2(0))
        picture->Object().SetLocalEuler({0, 0, std::atan2(way.y, way.x) * RadiansToDegrees + 180});
}

// Of two on the same pixel the later one moves aside.
void TargetUICarBonusController::Spread(float pixelsPerUnit) {
    auto pixel = [](const Marker& marker) { return glm::ivec2(Vector2(marker.rect->Object().Position())); };
    for (int i = 0; i < markers.Count(); ++i)
        for (int j = i + 1; j < markers.Count(); ++j) {
            if (pixel(markers[i]) != pixel(markers[j]) || markers[i].target == markers[j].target) continue;
            SceneObject& later = markers[j].rect->Object();
            float by = (markers[j].rect->Width() + Gap) * pixelsPerUnit;
            MoveTo(later, Vector2(later.Position()) + Vector2(by, 0));
        }
}

}  // namespace Game
