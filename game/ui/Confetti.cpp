#include "game/ui/Confetti.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/UiAtlas.h"

namespace Game {

FIELDS(Confetti, count, seconds, colours)

void Confetti::OnStart() {
    constexpr float Quickest = 2.2f, Slowest = 3.6f;
    for (int i = 0; i < count && !colours.empty(); ++i)
        pieces.push_back({.x = Random::Aside(0.f, 1.f),
                          .begin = Random::Aside(0.f, seconds - Slowest),
                          .fall = Random::Aside(Quickest, Slowest),
                          .sway = Random::Aside(8.f, 30.f),
                          .spin = Random::Aside(2.f, 7.f),
                          .phase = Random::Aside(0.f, 2 * Pi),
                          .size = Random::Aside(5.f, 10.f),
                          .colour = colours[static_cast<size_t>(i) % colours.size()]});
}

void Confetti::OnFrame() {
    if (time > seconds) return;
    time += Time::RealDelta();
    Changed();
}

// Each piece tumbles: seen from the edge it is a line.
void Confetti::Build(UiShape& shape, Rect rect, float) {
    shape.texture = UiAtlas::Shared().GetTexture();
    const Vector2 white = UiAtlas::White().Centre();
    for (const Piece& piece : pieces) {
        float age = time - piece.begin;
        if (age < 0 || age > piece.fall) continue;
        float turn = piece.phase + age * piece.spin;
        Vector2 middle(rect.x + rect.width * piece.x + piece.sway * std::sin(turn),
                       rect.Top() - rect.height * age / piece.fall);
        Vector2 along = Vector2(std::cos(turn), std::sin(turn)) * piece.size;
        Vector2 across = Vector2(-std::sin(turn), std::cos(turn)) * (piece.size * 0.6f * std::cos(turn * 1.7f));
        UiShape::Corner a{middle - along - across, white, piece.colour},
            b{middle + along - across, white, piece.colour}, c{middle + along + across, white, piece.colour},
            d{middle - along + across, white, piece.colour};
        shape.AddTriangle(a, b, c);
        shape.AddTriangle(a, c, d);
    }
}

}  // namespace Game
