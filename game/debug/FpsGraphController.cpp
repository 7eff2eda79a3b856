#include "game/debug/FpsGraphController.h"

#include <cmath>

#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "game/debug/HUDFPS.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(FpsGraphController, point, area)

Vector2 FpsGraphController::PlaceOf(int sample, int count, float rate, Vector2 size) {
    constexpr float Margin = 20, Highest = 60;
    Vector2 part(Clamp01(static_cast<float>(sample) / static_cast<float>(count)), Clamp01(rate / Highest));
    return Vector2(Margin) + part * (size - 2 * Margin);
}

void FpsGraphController::OnCreated() {
    auto* display = HUDFPS::Shown();
    if (!display) return;
    input = display->fpsHistory;
    Vector2 size = RectTransform::Of(*area).Size();
    for (int i = 0; i < input.Count(); ++i) {
        if (std::isnan(input[i])) continue;
        SceneObject& made = Instantiate(point, &*area);
        RectTransform::Of(made).SetAnchoredPosition(PlaceOf(i, input.Count(), input[i], size));
        made.Get<Graphic>().SetColour(HUDFPS::ColourOf(input[i]));
    }
}

}  // namespace Game
