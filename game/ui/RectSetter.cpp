#include "game/ui/RectSetter.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace Game {

FIELDS(RectSetter, (position, Set<&RectSetter::SetPosition>()), (rotation, Set<&RectSetter::SetRotation>()),
       (scale, Set<&RectSetter::SetScale>()), (offsetMin, Set<&RectSetter::SetOffsetMin>()),
       (offsetMax, Set<&RectSetter::SetOffsetMax>()))

void RectSetter::SetPosition(const Vector3& value) {
    position = value;
    if (const Canvas* canvas = Canvas::Of(Object()))
        RectTransform::Of(Object()).SetAnchoredPosition((Vector2(value) - 0.5f) * canvas->Size());
}
void RectSetter::SetRotation(const Vector3& value) { Object().SetLocalEuler(rotation = value); }
void RectSetter::SetScale(const Vector3& value) { Object().SetLocalScale(scale = value); }
void RectSetter::SetOffsetMin(const Vector2& value) { RectTransform::Of(Object()).SetOffsetMin(offsetMin = value); }
void RectSetter::SetOffsetMax(const Vector2& value) { RectTransform::Of(Object()).SetOffsetMax(offsetMax = value); }

}  // namespace Game
