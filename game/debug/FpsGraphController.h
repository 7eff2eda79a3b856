#pragma once

#include "engine/scene/Template.h"
#include "game/ui/DialogController.h"

namespace Game {

// The frame rate of the race that has just ended, one mark for each sample: from 0 at the bottom to 60 at the top. None
// while the frame rate isn't shown.
class FpsGraphController : public DialogController {
public:
    List<float> input;
    Ptr<Template> point;
    Ref<SceneObject> area;

    static Vector2 PlaceOf(int sample, int count, float rate, Vector2 size);
    void OnCreated() override;
    TYPE_OF(FpsGraphController, DialogController)
};

}  // namespace Game
