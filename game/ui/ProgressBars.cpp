#include "game/ui/ProgressBars.h"

namespace Game {

FIELDS(ProgressBarRadial, filler)
FIELDS(ProgressBarSimple, Filler)

void ProgressBarRadial::Fill(const float& value) {
    percent = Clamp01(value);
    if (filler) filler->SetFill(percent);
}

void ProgressBarSimple::OnCreated() {
    if (!Filler) return;
    if (Filler->kind == FillKind::Whole) Filler->SetKind(FillKind::Horizontal);
    Filler->SetFill(percent);
}

void ProgressBarSimple::Fill(const float& value) {
    percent = Clamp01(value);
    if (Filler) Filler->SetFill(percent);
}

}  // namespace Game
