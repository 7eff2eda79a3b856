#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/car/Car.h"
#include "game/race/RaceData.h"
#include "game/ui/DialogController.h"

namespace Game {

// A row of the result: a car with its driver.
class RaceResultItem : public Context {
public:
    static constexpr Color colorPlayer{1, 187 / 255.f, 47 / 255.f}, colorRival{1, 1, 1};
    Property<std::string> Place, Name, Time;  // the time, or the score
    Property<Ptr<Sprite>> Flag;
    Property<bool> IsShowFlag;
    Property<int> Level;
    Property<std::string> Cog;
    Property<float> CogProgress;  // towards the next tier
    Property<Ptr<Sprite>> CogColorImage, CarClass, CogIcon;
    Property<Color> StageColor1, StageColor2;
    Property<bool> IsPlayer;
    Property<Color> TextColor{colorRival};
    Property<bool> IsShowRatingPrize, IsShowCupImage{true};
    Property<std::string> RatingPrize;  // what the player loses or wins in his league
    Property<bool> IsShowNumber, IsShowCOG;
    Property<Ptr<Texture2DSourceAwaitable>> Avatar;
    TYPE_OF(RaceResultItem, Context)
};

class RaceResultContext : public Context {
public:
    Property<bool> IsFalseStart, IsSeries, IsCareer, IsOther{true}, IsTutorial;
    Property<std::string> Details;  // the goal, and how far the player got
    Collection<RaceResultItem> Items;
    Property<bool> IsDrag, IsRegular;  // which table
    Property<bool> IsDebug;
    Property<bool> IsCanUpgradeCar;
    TYPE_OF(RaceResultContext, Context)
};

// What the dialogs after a race have in common: a table of the cars, whose rows come one by one.
class RaceResultController : public DialogController {
public:
    void AppearedHandler();  // the end of its entrance
    void HiddenHandler() { Close(true); }
    void OnCreated() override;
    TYPE_OF(RaceResultController, DialogController)

protected:
    void Appear();
    void Hide();
    void FillRows(const RaceData& race, const List<Ptr<Car>>& cars);
    virtual void FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) = 0;
    static std::string TimeText(float seconds);
    Ptr<RaceResultContext> context;
    List<Ptr<RaceResultItem>> items;

private:
    Task<> ShowRows();
    Task<> BlurBackground();
};

}  // namespace Game
