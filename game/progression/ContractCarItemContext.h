#pragma once

#include <functional>

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"

namespace Game {

// A place for a car that is sent away: free, or with the car in it.
class ContractCarItemContext : public Context {
public:
    Property<bool> IsBusy;
    Property<Ptr<Sprite>> CarClassIcon;
    Property<Ptr<Texture>> Image;
    Property<std::string> Cog;
    Property<bool> IsShowCog = true;
    Property<int> Stars;
    std::string carId;  // empty: free
    std::function<void(const std::string& carId)> clicked;

    // None for a car that the game can't show: the player sees an error then.
    static Ptr<ContractCarItemContext> Create(const std::string& carId, bool showCog = true);
    void OnClick();
    TYPE_OF(ContractCarItemContext, Context)

private:
    bool UpdateProperties();
};

// One place for each of the cars, free ones up to `places`.
void FillSlots(Collection<ContractCarItemContext>& slots, const List<std::string>& cars, int places, bool showCog,
               std::function<void(const std::string& carId)> clicked = {});

}  // namespace Game
