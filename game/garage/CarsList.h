#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/garage/CarContext.h"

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
    Property<bool> IsOwnSelected, CanUpgradeStars, CanUpgradeCards;
    Property<int> CardsMarkerCounter;
    Property<std::string> DriveText;
    TYPE_OF(CarsListContext, Context)
};

// Every car of the game, the player's own first. A press leads to the car.
class CarsList : public Component {
public:
    Ref<ScrollView> scrollerGrid;
    void Initialize(CarsListController& controller);
    void ApplyFilter(int classIndex);  // 0: all; else the class of that number
    void OnCreated() override;
    TYPE_OF(CarsList, Component)

protected:
    virtual void OnCarSelected(CarContext& car);
    virtual void OnCarsChanged();               // by what is bought or arrives while the list is open
    virtual void ApplySelectedCarModel(int) {}  // before a new list is filled
    virtual bool CheckSelected(const std::string&) const { return false; }
    static void StartWay(Task<> way);
    static Task<> GoToClaim(std::string model);
    static bool IsOfClass(const CarContextGlobal& car, int classIndex);
    void UpdateMarkers();  // of the classes
    CarContext* Find(const std::string& model) const;

    Ptr<CarsListContext> context;
    Ref<CarsListController> carsListController;
    List<Ptr<CarContextGlobal>> cars;

private:
    Task<> Fill();
    void OnCloseAll();
    void OnResourcesChanged(const ProfileResourcesChangedEvent& event);
    int classIndex = 0;
};

}  // namespace Game
