#pragma once

#include "game/styling/StylingScreen.h"

namespace Game {

// Rims, their size and colours, and how the car stands on its wheels.
class StyleWheelsController : public StylingScreen {
public:
    void RadiusButtonHandler();
    void StanceButtonHandler();
    void DesignButtonHandler();
    void PaintDiskHandler() { ShowPaints(DiskColor); }
    void PaintInnerHandler() { ShowPaints(InnerColor); }
    void SupportHandler() { ShowPaints(SupportColor); }
    TYPE_OF(StyleWheelsController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    enum Category { None, Radius, Stance, Design, DiskColor, InnerColor, SupportColor };
    void ShowPaints(Category category);
    std::string* PaintOf(int category) const;  // none when the car has no such part
};

}  // namespace Game
