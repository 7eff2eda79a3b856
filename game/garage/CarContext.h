#pragma once

#include <functional>

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"

namespace Game {

// A car in the lists of the dialogs that choose one.
class CarContext : public Context {
public:
    Ptr<CarConfig> Source;
    Property<bool> IsClaimed;  // the player owns a car of this model
    Property<std::string> Title;
    Property<int> Cog;
    Property<Ptr<Texture>> Image;
    Property<Ptr<Sprite>> ClassIcon;    // of its tech level
    Property<bool> Locked, IsSelected;  // both set by the dialog
    std::function<void(CarContext& car)> CarSelected;

    explicit CarContext(const Ptr<CarConfig>& source = nullptr) : Source(source) {}
    void UpdateProperties();
    const Ptr<CarData>& GetCarData() const { return car; }  // none while he doesn't own it
    void OnClick();
    TYPE_OF(CarContext, Context)

private:
    Ptr<CarData> car;
};

}  // namespace Game
