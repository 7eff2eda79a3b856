#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace Game {

// A picture that arrives later, like a rival's avatar. Assigning it tells who waits; documents bind {Avatar.Source}.
class Texture2DSourceAwaitable : public Context {
public:
    Property<Ptr<Texture>> Source;
    TYPE_OF(Texture2DSourceAwaitable, Context)
};

// Shows one, now or when it arrives, where code has the picture and no binding can reach it.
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
