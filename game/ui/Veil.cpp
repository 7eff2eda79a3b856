#include "game/ui/Veil.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/ui/Image.h"

namespace Game {

FIELDS(Veil)

void Veil::OnCreated() { whole = Object().Get<Image>().colour.a; }
void Veil::OnEnabled() {
    seen = 0;
    Show();
}
void Veil::OnFrame() {
    constexpr float Duration = 0.2f;
    if (seen >= 1) return;
    seen = std::min(seen + Time::RealDelta() / Duration, 1.f);
    Show();
}
void Veil::Show() {
    auto& image = Object().Get<Image>();
    const float left = 1 - seen;
    image.SetColour({image.colour.r, image.colour.g, image.colour.b, whole * (1 - left * left * left)});
}

}  // namespace Game
