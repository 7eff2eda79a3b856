#pragma once

#include "engine/ui/Image.h"

namespace Engine {

// A count as a row of signs, its own children: diamonds, stars. With colours, one for each count from 1 on, it also
// tints them and whatever else stands for the count, and leaves the opacity of those as it is.
class Pips : public Component {
public:
    int value = 0;
    Ptr<Sprite> full, open;  // none: the sprite stays
    Color fullColour{1, 1, 1}, openColour{1, 1, 1};
    List<Color> colours;
    List<Ref<Graphic>> tinted;

    void SetValue(const int& to);
    void SetFullColour(const Color& to);
    void OnEnabled() override { Show(); }
    TYPE_OF(Pips, Component)

private:
    void Show();
};

}  // namespace Engine
