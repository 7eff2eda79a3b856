#pragma once

#include "engine/ui/Image.h"
#include "game/frame/Texture2DSourceAwaitable.h"

namespace Game {

// Shows such a picture, now or when it arrives, where code has it and no binding can reach it.
class RawImageAwaitable : public Component {
public:
    Ref<RawImage> target;
    void Initialize(Ptr<Texture2DSourceAwaitable> source);
    void OnDestroyed() override { Initialize(nullptr); }
    TYPE_OF(RawImageAwaitable, Component)

private:
    void OnSourceLoaded();
    Ptr<Texture2DSourceAwaitable> source;
    int watch = 0;
};

}  // namespace Game
