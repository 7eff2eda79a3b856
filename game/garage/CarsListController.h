#pragma once

#include "engine/ui/ScrollView.h"
#include "game/garage/CarContext.h"
#include "game/garage/TechInfoPanel.h"
#include "game/ui/DialogController.h"

namespace Game {

class CarsListController;

// All cars of one class, or all.
class CarClassFilterContext : public Context {
public:
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsAll, IsChosen, IsMarker;
    Property<int> Marker;  // cars with something to claim or to upgrade
    std::function<void()> Chosen;
    void OnClick();
    TYPE_OF(CarClassFilterContext, Context)
};

class CarsListContext : public Context {
public:
    Collection<CarContext> Claimed, NotClaimed;
    Property<bool> HasClaimed, HasNotClaimed;
    Collection<CarClassFilterContext> Filters;
    // Of the list with a selection.
    Property<bool> IsOwnSelected, IsSelected, CanUpgradeStars, CanUpgradeCards;
    Property<int> CardsMarkerCounter;
    TYPE_OF(CarsListContext, Context)
};

// Every car of the game, the player's own first. A press leads to the car.
class CarsList : public Component {
public:
    Ref<ScrollView> scrollerGrid;
    void Initialize(CarsListController& controller);
    void ApplyFilter(int classIndex);  // 0: all; else the class of that number
    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(CarsList, Component)

protected:
    virtual void OnCarSelected(CarContext& car);
    virtual void ApplySelectedCarModel(int) {}  // before a new list is filled
    virtual bool CheckSelected(const std::string&) const { return false; }
    static void StartWay(Task<> way);
    static Task<> GoToHub(std::string model);
    static Task<> GoToClaim(std::string model);
    CarContext* Find(const std::string& model) const;

    Ptr<CarsListContext> context;
    Ref<CarsListController> carsListController;
    List<Ptr<CarContextGlobal>> cars;

private:
    Task<> ShowGrid(int classIndex);
    void UpdateMarkers();
    void OnCloseAll();
    int classIndex = 0;
};

// The list with a selection: it shows the car's parameters and what can be done with it.
class CarsListExtended : public CarsList {
public:
    Ref<TechInfoPanel> techInfoPanel;
    void OnClickCarSelect();
    void OnClickStarsUpgrade();
    void OnClickCarUpgrade();
    void OnClickCarStyling();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CarsListExtended, CarsList)

protected:
    void OnCarSelected(CarContext& car) override;
    void ApplySelectedCarModel(int classIndex) override;
    bool CheckSelected(const std::string& model) const override { return model == selectedCarModel; }

private:
    void SelectCar(const std::string& model);
    void UpdateButtons();
    void OnCarChanged();
    std::string selectedCarModel;
};

// The dialogs with these lists. Opened by name alone, they begin with the active car.
class CarsListController : public DialogController {
public:
    Ref<CarsList> carsList;
    std::string carModel;
    void Initialize(const std::string& model);
    void OnStart() override;
    TYPE_OF(CarsListController, DialogController)
};

}  // namespace Game
