#pragma once

#include "engine/ui/HastyTaps.h"
#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"
#include "game/garage/CarContext.h"
#include "game/progression/ContractCarItemContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class CarsSelectionContext : public Context {
public:
    Collection<CarContext> Cars;                   // to pick from
    Collection<ContractCarItemContext> SlotsCars;  // picked
    Property<Ptr<Sprite>> Icon;
    Property<std::string> Title, Description, Hint;
    Property<std::string> RequiredTitle, RequiredText;  // what the picked cars must reach, or what they earn
    Property<Ptr<Sprite>> RequiredIcon;                 // of what they earn
    Property<bool> IsShowStartButton, IsRunning;
    TYPE_OF(CarsSelectionContext, Context)
};

// Picks cars that are sent away together. A press on a car picks it, a press on its place puts it back. Nothing is done
// before the player confirms.
class CarsSelectionController : public DialogController {
public:
    void OnBackBtnHandler() { Close(false); }
    TYPE_OF(CarsSelectionController, DialogController)

protected:
    void Begin(const List<std::string>& picked, const List<std::string>& busy);
    void Rebuild();
    virtual int Places() const { return 0; }
    virtual bool IsFull() const { return false; }
    virtual bool IsShowCog() const { return true; }
    virtual void ListCars();  // his own, the weakest first
    virtual void UpdateContext() {}
    Ptr<CarContext> Offer(const CarConfig& model);  // none for one that is busy or picked already

    Ptr<CarsSelectionContext> context;
    List<std::string> cars;

private:
    void OnCarSelected(std::string carId);  // none: one that he doesn't own
    void OnCarDeselected(const std::string& carId);
    bool IsDoubleClick();
    List<std::string> busyCars;
    Tap lastClick;
    int quickClicks = 0;  // in a row, on the same place
};

class ContractCarSelectionController : public CarsSelectionController {
public:
    void Initialize(const Ptr<ContractsConfig>& contract);
    void OnRunBtnHandler();
    void OnUpdateBtnHandler();
    TYPE_OF(ContractCarSelectionController, CarsSelectionController)

protected:
    int Places() const override;
    void ListCars() override;  // and the models that he doesn't own, locked
    void UpdateContext() override;

private:
    Ptr<ContractsConfig> config;
    Ptr<ContractData> contract;  // none until it is started
};

class TimeTasksCarsSelectionDialogController : public CarsSelectionController {
public:
    void Initialize(const Ptr<TimeTasksData>& task);
    void OnClickStart();
    TYPE_OF(TimeTasksCarsSelectionDialogController, CarsSelectionController)

protected:
    int Places() const override { return cars.Count() + 1; }
    void UpdateContext() override;

private:
    Ptr<TimeTasksData> source;
};

class TimeSlotsTasksCarsSelectionDialogController : public CarsSelectionController {
public:
    void Initialize(const Ptr<TimeSlotsTasksData>& task);
    void OnClickStart();
    TYPE_OF(TimeSlotsTasksCarsSelectionDialogController, CarsSelectionController)

protected:
    int Places() const override { return source->Cars.Count(); }
    bool IsFull() const override { return cars.Count() >= Places(); }
    bool IsShowCog() const override { return false; }
    void UpdateContext() override;

private:
    void UpdatePlaces();
    Ptr<TimeSlotsTasksData> source;
};

}  // namespace Game
