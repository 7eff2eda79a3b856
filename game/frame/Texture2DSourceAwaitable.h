#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "game/Game.h"

namespace Game {

// A picture that arrives later, like a rival's avatar. Assigning it tells who waits; documents bind {Avatar.Source}.
class Texture2DSourceAwaitable : public Context {
public:
    Property<Ptr<Texture>> Source;
    TYPE_OF(Texture2DSourceAwaitable, Context)
};

}  // namespace Game
