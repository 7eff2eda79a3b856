#pragma once

#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

// A screen's view of the stage. The camera frames what stands there within the space that the screen leaves free,
// whatever the screen's form. A finger turns it and lets it run out; two fingers bring it closer.
class StageView : public Component, public PointerDownHandler, public DragHandler, public PointerUpHandler {
public:
    Ref<RectTransform> free;  // where the subject shall stand
    float farthest = 12;      // metres from the camera, before a wall is in the way

    // Degrees: with 180 it looks at the camera. The size in metres is that of the subject.
    void Show(SceneObject& subject, Vector3 size, float angle);
    void TurnIn(float by, float seconds);  // from so many degrees aside to where it stands now

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnFrame() override;
    void OnLateFrame() override;  // after the layout of new objects and all that moves the subject
    TYPE_OF(StageView, Component)

private:
    void Turn(float degrees);
    void Zoom();
    void Frame();
    Ref<SceneObject> subject;
    Vector3 subjectSize{1};
    float speed = 0;    // degrees a second, that it goes on turning
    float dragged = 0;  // degrees of this frame
    float turnInLeft = 0, turnInBy = 0, turnInTime = 1;
    float zoom = 1, pinch = 0;  // pinch: pixels between the two fingers in the last frame
    bool isHeld = false;
};

}  // namespace Game
