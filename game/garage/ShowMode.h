#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

class ShowModeContext : public Context {
public:
    Property<bool> IsActiveMotor;
    TYPE_OF(ShowModeContext, Context)
};

// Lets the player look at the car of the garage without the panels: it gets their room, its wheels stand straight, and
// its engine can idle.
class ShowMode : public Component {
public:
    Ref<CanvasGroup> normalModePanel, showModePanel;  // the second one carries the context
    Ref<CanvasGroup> tabs;                            // of the menu, come and go with the first; none: it has no tabs
    Ref<RectTransform> room, roomOfShow;              // for the car
    std::string normalCamSettingName = "upgradefalse";

    void OnClickShowMode();
    void OnClickNormalMode();
    void OnClickMotorSetter();
    void Reset();  // the panels are back at once
    bool IsNormal() const { return normalModePanel->alpha == 1; }

    void OnCreated() override;
    TYPE_OF(ShowMode, Component)

private:
    struct View {  // distances to the edges of the screen
        Vector2 lower{0}, upper{0};
    };
    static View ViewOf(const RectTransform& rect) { return {rect.OffsetMin(), rect.OffsetMax()}; }
    void SetRoom(const View& view) const;
    void StopScreen();
    void SetMotor(bool on);
    void Show(CanvasGroup& panel, float alpha) const;  // 0: it is switched off
    Task<> Switch(Ref<CanvasGroup> from, Ref<CanvasGroup> to, View goal);
    View usual;
};

}  // namespace Game
