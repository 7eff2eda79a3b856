#pragma once

#include "game/ui/DialogController.h"
#include "game/ui/RawImageAwaitable.h"

namespace Game {

// The widgets that no screen has use for. All but one work by their document alone.
class WidgetsController : public DialogController {
public:
    Ref<RawImageAwaitable> picture;

    void OnPicture();  // arrives late, as those of accounts do
    void OnStart() override { picture->Initialize(source); }
    TYPE_OF(WidgetsController, DialogController)

private:
    Ptr<Texture2DSourceAwaitable> source = New<Texture2DSourceAwaitable>();
};

}  // namespace Game
