#pragma once

#include "engine/ui/Sprite.h"
#include "game/styling/StylingScreen.h"

namespace Game {

class StylePanelItemContext : public Context {
public:
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsSelected, IsEnabled{true};
    Property<std::string> Text;
    int Source = 0;  // an ExternalPartType
    std::function<void(StylePanelItemContext&)> click;
    void OnClick() { click(*this); }
    TYPE_OF(StylePanelItemContext, Context)
};

class StylePartsContext : public StylingContext {
public:
    Collection<StylePanelItemContext> PanelItems;
    TYPE_OF(StylePartsContext, StylingContext)
};

// Bumpers, front and rear. Every form fits every car.
class StylePartsController : public StylingScreen {
public:
    void Initialize(const ScreenData& data) override;
    TYPE_OF(StylePartsController, StylingScreen)

protected:
    void Apply(const std::string& id) override;

private:
    void CreatePanelItems();
    void PanelItemHander(StylePanelItemContext& item);
    Ptr<StylePartsContext> parts;
};

}  // namespace Game
