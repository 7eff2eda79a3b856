#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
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
    Property<bool> IsCompared;                      // leaves room for a change
    TYPE_OF(TechParameterContext, Context)
};

class TechInfoPanelContext : public Context {
public:
    Property<int> CogMax;  // the highest rating with its stars
    Property<float> CarCogProgress, CarCogProgressAdd;
    Property<Color> ColorCogProgress;
    Collection<TechParameterContext> Parameters;
    TYPE_OF(TechInfoPanelContext, Context)
};

// Rating and driving parameters of a car, alone or beside what it was. Its plate ends below the last row where there is
// room for all of them.
class TechInfoPanel : public Component {
public:
    Ref<CarCogPanel> cogPanel;
    Ref<Engine::RectTransform> plate;
    Ref<Engine::ScrollView> rows;
    Color colorTextDefault{1, 1, 1}, colorProgressDefault{1, 1, 1}, colorPositive, colorNegative;
    void UpdateContext(const std::string& model);  // also of one that the player doesn't own; nothing for none
    void UpdateContext(const CarData& carData);
    void UpdateContext(const CarData& carDataNew, const CarData& carDataOriginal);
    void UpdateCombo(const CarData& carData);  // the marks of what its combo raises
    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(TechInfoPanel, Component)

private:
    Color ColorOf(float change, const Color& otherwise) const;
    Ptr<TechInfoPanelContext> context;
};

}  // namespace Game
