#pragma once

#include "game/garage/CarsList.h"
#include "game/garage/TechInfoPanel.h"

namespace Game {

// The list with a selection: it shows the car's parameters and what can be done with it.
class CarsListExtended : public CarsList {
public:
    Ref<TechInfoPanel> techInfoPanel;
    void OnClickCarSelect();
    void OnClickStarsUpgrade();
    void OnClickCarUpgrade();
    void OnClickCarStyling();
    void OnEnabled() override;
    TYPE_OF(CarsListExtended, CarsList)

protected:
    void OnCarSelected(CarContext& car) override;
    void OnCarsChanged() override;
    void ApplySelectedCarModel(int classIndex) override;
    bool CheckSelected(const std::string& model) const override { return model == selectedCarModel; }

private:
    void SelectCar(const std::string& model);
    void UpdateButtons();
    std::string selectedCarModel;
};

}  // namespace Game
