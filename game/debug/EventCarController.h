#pragma once

#include "engine/ui/Image.h"
#include "game/data/CarData.h"
#include "game/debug/StageDialog.h"

namespace Game {

// The set-up for events, which no screen has yet: a car with its engine running. Beside it the pictures that the studio
// takes of it, from the front and from the side.
class EventCarController : public StageDialog {
public:
    Ref<RawImage> front, side;
    void OnEngine(bool on);
    void OnCreated() override;
    TYPE_OF(EventCarController, StageDialog)

private:
    Task<> TakePictures(Ptr<CarData> car);
};

}  // namespace Game
