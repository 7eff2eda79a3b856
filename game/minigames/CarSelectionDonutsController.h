#pragma once

#include <functional>

#include "engine/core/ValueTypes.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/rules/MinigameData.h"
#include "game/ui/ScreenController.h"
#include "game/ui/TargetUICarBonusController.h"

namespace Game {

class CarSelectionDonutsItem : public Context {
public:
    Ptr<CarData> Source;
    Property<int> Cog;
    Property<std::string> Name;
    Property<Ptr<Sprite>> ClassIcon, ClassModelIcon;  // of its rating, and of its body
    Property<Ptr<Texture>> Image;
    Property<Color> StageColor, StageColor2;  // of the rating
    std::function<void(CarSelectionDonutsItem&)> CarSelected;

    void Initialize(const Ptr<CarData>& source);
    void OnClick();
    TYPE_OF(CarSelectionDonutsItem, Context)
};

class CarSelectionDonutsContext : public Context {
public:
    Collection<CarSelectionDonutsItem> Items;
    TYPE_OF(CarSelectionDonutsContext, Context)
};

// Which car spins: the player's cars, the best one first. It stays the choice for this run only.
class CarSelectionDonutsController : public ScreenController {
public:
    Ref<SceneObject> cards;                             // one for each item
    Ref<TargetUICarBonusController> targetsController;  // points at those out of sight
    void Initialize(const ScreenData& data) override;
    Task<> ToMapHandler();
    void OnEnabled() override;
    TYPE_OF(CarSelectionDonutsController, ScreenController)

private:
    Task<> ShowItems();
    Task<> Start(std::string model);
    void MakeItems();
    List<Ptr<CarSelectionDonutsItem>> items;
    CarFilter filter;
};

}  // namespace Game
