#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/core/Events.h"
#include "game/data/CarData.h"
#include "game/data/CarVisualSettings.h"
#include "game/data/ConfigStyling.h"
#include "game/presentation/CarElement.h"
#include "game/presentation/CarMaterial.h"

namespace Game {

class CarControl;
class CarInput;
class CarMaterialWithVinyl;
class CarVinyl;
class CarWheelsController;

// A car, wherever the game shows or drives one, built from its record step by step. It is also the channel for events
// that concern this car alone. Whoever holds it destroys it.
class Car : public EventDispatcher, public std::enable_shared_from_this<Car> {
public:
    explicit Car(Ptr<CarData> carData, CarVisualSettings settings = {});
    virtual void Compile() = 0;  // each kind of car runs its steps

    // Builds it and puts it below a parent.
    template <class Kind>
    static Ptr<Kind> Make(const Ptr<CarData>& data, const CarVisualSettings& settings, SceneObject& parent,
                          const std::string& name) {
        Ptr<Kind> car = New<Kind>(data, settings);
        car->Compile();
        car->sceneObject->name = name;
        car->sceneObject->SetParent(&parent, false);
        return car;
    }

    Ptr<CarData> carData;
    CarVisualSettings carDefaultSettings;
    Ref<SceneObject> sceneObject;
    Ref<CarControl> controlComp;  // of a car that drives
    Ref<CarWheelsController> carWheelsController;
    Ref<CarInput> inputComp;
    std::map<CarMaterialType, Ptr<CarMaterial>> materials;
    std::vector<Ptr<CarElement>> elements;
    std::vector<Ptr<CarVinyl>> vinyls;  // as its record has them, the lowest first

    Ptr<Car> Self() { return Ptr<Car>(shared_from_this()); }
    CarElement* FindElement(CarElementType type) const;  // the first; none when the model has no such part
    Vector3 Size() const;                                // metres, with the wheels
    Ptr<StanceConfig> Stance() const;                    // all zero when the configuration has none for it

    // The steps, in their order; Build runs them all. Only the player's own cars keep their baked vinyls on the disk.
    void Build(int lod, int layer, bool useVinylCache);
    void CreateMaterials();
    void CreateElementStructure();
    void CreateBodyGeometry(int currentLod);
    void FitBumpers(int currentLod);  // onto body and trim
    void CreateWheelsGeometry();
    void SetMaterials();
    void CreateVinyls();
    void ApplyVinyls(bool useCache);
    void CacheVinylTextures();  // bakes them anew, for the next time that the car is built
    void ApplyLayers(int mainLayer);
    void CreateColliders();
    void ApplyClearance();
    void ApplyClearance(float centimetres);
    void ApplyGeometryOffset();  // of a race car: it turns about its model's rotation point
    void Destroy();

protected:
    std::vector<Ptr<CarVinyl>> VinylsOn(VinylTargetType target) const;
    Ptr<CarMaterialWithVinyl> GetVinylMaterial(VinylTargetType target) const;
    Ptr<Texture> CreateVinylTexture(VinylTargetType target) const;

private:
    bool IsPlayersOwn() const;
};

}  // namespace Game
