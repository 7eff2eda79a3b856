#pragma once

#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"
#include "game/frame/Singleton.h"

namespace Game {

// What the car lists show of one car: its configuration, and what the player has or can do with it.
struct CarContextGlobal {
    Ptr<CarConfig> Source;
    bool IsClaimed = false;
    bool CanClaim = false;  // enough blueprints
    int cog = 0;            // the rating of his car, or of a new one
    int BlueprintsHave = 0;
    int BlueprintsNeed = 0;            // for the next star, or for the car; 0 when it has all stars
    int CanTechInstallCount = 0;       // empty slots that a card waits for
    int CanTechUpgradeCount = 0;       // slots that a better card waits for
    bool CanStarsUpgrade = false;      // enough blueprints
    bool IsRankWaiting = false;        // with its prize
    Ptr<CarData> GetCarData() const;   // none while it is not owned
    Ptr<CarData> GetShownCar() const;  // his car, or one with the look of cars that nobody owns
    int CardsWaiting() const { return CanTechInstallCount + CanTechUpgradeCount; }
    bool IsWaiting() const { return CanClaim || CanStarsUpgrade || CardsWaiting() > 0; }
    std::string BlueprintsHint() const;  // "3/10"
    float BlueprintsProgress() const;
};

int IndexOf(const List<Ptr<CarContextGlobal>>& cars, const std::string& model);  // -1: not among them

class CarContextManager : public Singleton<CarContextManager> {
public:
    List<Ptr<CarContextGlobal>> cars;  // of every active configuration, in its order until they are sorted
    void ClearCars();
    void CreateListCars();
    void UpdatePropertiesAllCars();  // builds the list when there is none
    void UpdatePropertiesCar(const std::string& id);
    // His cars, the best first; then those that he can get in his league, the weakest first; then those of later ones.
    void SortCarsList();
    Ptr<CarContextGlobal> GetCarGlobal(const std::string& id);  // none for a car that isn't in the game
    int CountWaiting(const std::string& except = "") const;     // cars with something to take or to upgrade
    static bool DependsOn(const std::string& resource);         // what is told of cars changes with its amount
    TYPE_OF(CarContextManager, Component)

private:
    static void Update(CarContextGlobal& car);
};

}  // namespace Game
