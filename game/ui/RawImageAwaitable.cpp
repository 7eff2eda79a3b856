#include "game/ui/RawImageAwaitable.h"

namespace Game {

FIELDS(RawImageAwaitable, target)

void RawImageAwaitable::Initialize(Ptr<Texture2DSourceAwaitable> shown) {
    if (source) source->Source.Unwatch(watch);
    source = std::move(shown);
    if (!source) return;
    watch = source->Source.Watch(this, [this] { OnSourceLoaded(); });
    if (*source->Source) OnSourceLoaded();
}

void RawImageAwaitable::OnSourceLoaded() {
    if (target) target->SetTexture(source->Source);
}

}  // namespace Game
