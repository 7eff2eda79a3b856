#include "engine/ui/Afterimage.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

namespace {

// Triangles that stand where they were seen, in pixels.
class Still : public Graphic {
public:
    UiShape seen;
    unsigned letters = UiAtlas::Shared().Generation();
    TYPE_OF(Still, Graphic)

protected:
    void Build(UiShape& shape, Rect, float) override {
        if (letters != UiAtlas::Shared().Generation()) return;  // its letters stand elsewhere by now
        shape = seen;
        const Matrix4 toLocal = Inverse(Object().ToWorld());
        for (auto& corner : shape.corners)
            corner.position = Vector2(TransformPoint(toLocal, Vector3(corner.position, 0)));
    }
};
FIELDS(Still)

}  // namespace

FIELDS(Afterimage)

void Afterimage::Leave(SceneObject& object) {
    Canvas* canvas = Canvas::Of(object);
    if (!canvas || canvas->kind == CanvasKind::World || !object.Parent() || !object.IsActive()) return;
    if (auto* group = object.Find<CanvasGroup>(); group && group->alpha == 0) return;  // it has faded by itself
    std::vector<UiShape> shapes = canvas->LastDrawn(object);
    if (shapes.empty()) return;
    SceneObject& made = SceneObject::Make("Afterimage", object.Parent());
    made.SetSiblingIndex(object.SiblingIndex());
    RectTransform::Of(made);
    made.Add<CanvasGroup>().SetBlocksTouches(false);
    made.Add<Afterimage>();
    for (UiShape& shape : shapes) made.Add<Still>().seen = std::move(shape);
}

void Afterimage::OnFrame() {
    constexpr float Duration = 0.12f;
    age += Time::RealDelta() / Duration;
    Find<CanvasGroup>()->SetAlpha(1 - age * age * age);
    if (age >= 1) Object().Destroy();
}

void Afterimage::OnDisabled() { Object().Destroy(); }

}  // namespace Engine
