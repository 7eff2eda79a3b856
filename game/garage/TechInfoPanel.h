#pragma once

#include "game/garage/CarCogPanel.h"

namespace Game {

class CarParams;

// One driving parameter. While a change is previewed, the longer of the old and the new bar lies behind the shorter.
class TechParameterContext : public Context {
public:
    Property<std::string> Name, Value;
    Property<std::string> Change;  // "+0.31"
    Property<float> Progress, Add;
    Property<Color> ColorValue, ColorProgress;
    Property<bool> IsComboActive, IsComboUnactive;  // a combo of cards raises it, or could
    TYPE_OF(TechParameterContext, Context)
};

class TechInfoPanelContext : public Context {
public:
    Property<int> CogMax;  // at its stars
    Property<float> CarCogProgress, CarCogProgressAdd;
    Property<Color> ColorCogProgress;
    Collection<TechParameterContext> Parameters;
    TYPE_OF(TechInfoPanelContext, Context)
};

// Rating and driving parameters of a car, alone or beside what it was.
class TechInfoPanel : public Component {
public:
    Ref<CarCogPanel> cogPanel;
    Color colorTextDefault{1, 1, 1}, colorProgressDefault{1, 1, 1}, colorPositive, colorNegative;
    void UpdateContext(const std::string& model);  // also of one that the player doesn't own; nothing for none
    void UpdateContext(const CarData& carData);
    void UpdateContext(const CarData& carDataNew, const CarData& carDataOriginal);
    void OnCreated() override;
    TYPE_OF(TechInfoPanel, Component)

private:
    Color ColorOf(float change, const Color& otherwise) const;
    void UpdateCombo(const CarData& carData);
    Ptr<TechInfoPanelContext> context;
};

}  // namespace Game
