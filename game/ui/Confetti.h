#pragma once

#include "engine/core/Type.h"
#include "engine/ui/Graphic.h"
#include "game/Game.h"

namespace Game {

// Paper that rains over a victory, in the colours that it is given.
class Confetti : public Graphic {
public:
    int count = 90;
    float seconds = 6;  // until the last piece is down
    List<Color> colours;

    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(Confetti, Graphic)

protected:
    void Build(UiShape& shape, Rect rect, float pixelsPerUnit) override;

private:
    struct Piece {
        float x;      // 0 to 1 across the rectangle
        float begin;  // seconds
        float fall;   // seconds from edge to edge
        float sway, spin, phase;
        float size;
        Color colour;
    };
    List<Piece> pieces;
    float time = 0;
};

}  // namespace Game
