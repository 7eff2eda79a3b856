#pragma once

#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"
#include "game/frame/Singleton.h"

namespace Game {

// What the car lists show of one car: its configuration and whether the player has or can claim it.
struct CarContextGlobal {
    Ptr<CarConfig> Source;
    bool IsClaimed = false;
    bool CanClaim = false;            // enough blueprints
    Ptr<CarData> GetCarData() const;  // none while it is not owned
};

class CarContextManager : public Singleton<CarContextManager> {
public:
    List<Ptr<CarContextGlobal>> cars;  // of every active configuration, in its order
    void ClearCars();
    void CreateListCars();
    void UpdatePropertiesAllCars();  // builds the list when there is none
    TYPE_OF(CarContextManager, Component)

private:
    static void Update(CarContextGlobal& car);
};

}  // namespace Game
