#pragma once

#include "engine/ui/ScrollView.h"
#include "game/garage/CarContext.h"

namespace Game {

class CarListPanelContext : public Context {
public:
    Collection<CarContext> Cars;
    TYPE_OF(CarListPanelContext, Context)
};

// All cars side by side, in the garage.
class CarListPanel : public Component {
public:
    Ref<ScrollView> scroller;
    std::function<void(const std::string& model)> OnCarSelected;
    void Initialize();                            // anew, in the order of the car lists
    void Select(const std::string& model) const;  // marks it, and brings it into sight
    void Refresh() const;                         // what the player has or can do may have changed
    void OnEnabled() override;
    TYPE_OF(CarListPanel, Component)

private:
    void MarkActiveCar();
};

}  // namespace Game
