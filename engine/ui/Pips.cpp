#include "engine/ui/Pips.h"

namespace Engine {

FIELDS(Pips, (value, Set<&Pips::SetValue>()), full, open, (fullColour, Set<&Pips::SetFullColour>()), openColour,
       colours, tinted)

void Pips::SetValue(const int& to) {
    value = to;
    if (IsRunning()) Show();
}

void Pips::SetFullColour(const Color& to) {
    fullColour = to;
    if (IsRunning()) Show();
}

void Pips::Show() {
    const Color* own = colours.empty() ? nullptr : &colours[Clamp(value, 1, colours.Count()) - 1];
    auto children = Object().Children();
    for (int i = 0; i < static_cast<int>(children.size()); ++i) {
        auto* image = children[i]->Find<Image>();
        if (!image) continue;
        bool isFull = i < value;
        if (auto& sprite = isFull ? full : open) image->SetSprite(sprite);
        image->SetColour(own ? *own : isFull ? fullColour : openColour);
    }
    if (own)
        for (auto& graphic : tinted)
            if (graphic) graphic->SetColour({own->r, own->g, own->b, graphic->colour.a});
}

}  // namespace Engine
