#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/data/CarData.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/rules/Purse.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarLevelUpContext : public Context {
public:
    Property<std::string> Name;
    Property<Ptr<Sprite>> ClassIcon;
    Property<Color> ClassColor;  // of the car's rarity
    Property<int> Stars;
    Property<bool> IsFinished;  // the way back is there
    TYPE_OF(CarLevelUpContext, Context)
};

// A car has a new star: it flies to its place, the lights go on, and the rating counts up.
class CarLevelUpScreenController : public ScreenController {
public:
    Color colorNeutral{1, 1, 1}, colorPositive{1, 1, 1};
    Ref<Label> cogText;
    List<Ref<SceneObject>> stars;  // their places
    Ref<CanvasGroup> cogPanel, star, blackPanel;
    Ref<SceneObject> starStartPosition;
    // Seconds, of the panel, of the star's coming and its flight, and of the rating.
    float pauseCogAni = 0, timeCogAni = 0.5f;
    float pauseStarShowAni = 0, timeStarShowAni = 0.5f;
    float pauseStarHideAni = 0, timeStarHideAni = 0.5f;
    float pauseCogIncrAni = 0, timeFontSize = 0.25f, timeCogIncrAni = 0.5f;
    float maxAlpha = 0.5f;
    float fontSize = 36;
    LeagueCrateOpeningAnimationConfig cogPanelAnimationConfig, starShowAnimationConfig, starHideAnimationConfig;

    // After the star was bought. A level that the player reached with it is shown when he has seen his car.
    static void Open(const Ptr<CarData>& car, const Purse::NewLevel& reached);
    void Initialize(const ScreenData& data) override;
    Task<> OnClickReturn();
    void OnEnabled() override {}  // nothing comes back from above it
    TYPE_OF(CarLevelUpScreenController, ScreenController)

private:
    Task<> Display();
    Task<> Animate(float pause, float duration, std::function<void(float)> show);
    Task<> ShowStar();
    Task<> CountCog();
    Ptr<CarLevelUpContext> context;
    Ptr<CarData> carData, carDataOld;
};

}  // namespace Game
