#pragma once

#include "game/car/Car.h"
#include "game/race/RaceMemberContext.h"
#include "game/ui/DialogController.h"

namespace Game {

// A row of the result: a car with its driver.
class RaceResultItem : public RaceMemberContext {
public:
    Property<std::string> Place, Time;  // the time, or the score
    Property<std::string> Points;       // which the order goes by, where the score tells something else
    Property<bool> IsShowRatingPrize, IsShowCupImage{true};
    Property<std::string> RatingPrize;  // what the player loses or wins in his league
    Property<bool> IsShowNumber;
    TYPE_OF(RaceResultItem, RaceMemberContext)
};

class RaceResultContext : public Context {
public:
    Property<bool> IsFalseStart, IsSeries, IsCareer, IsOther{true}, IsTutorial;
    // Another try costs nothing, keeps the wins in a row for gold, or takes a ticket that he has.
    Property<bool> IsRetryFree, IsStreakAtStake, IsRetryForTicket;
    Property<std::string> Title;
    Property<std::string> Details;  // the goal, and how far the player got
    Property<bool> HasPlaces;       // others drove, too
    Property<std::string> Reason;   // of a defeat, in a sentence; or none
    Collection<RaceResultItem> Items;
    Property<float> TableHeight{286};
    Property<std::string> CarTitle;  // over the column of ratings, or of points in their place
    Property<bool> IsAutorace;       // it drove itself: its picture stands in place of a table
    Property<Ptr<Texture>> CarImage;
    Property<bool> IsDrag, IsRegular;  // which table
    Property<bool> IsDebug;
    Property<bool> IsCanUpgradeCar;
    Property<bool> HasRank;  // the race brought the car closer to its next racing rank
    Property<std::string> RankText, RankAdded;
    Property<float> RankProgress, RankAddedProgress;  // before and after
    TYPE_OF(RaceResultContext, Context)
};

// What the dialogs after a race have in common: a table of the cars, whose rows come one by one.
class RaceResultController : public DialogController {
public:
    float blurDelay = 0;     // seconds from its entrance until the race behind it blurs
    void AppearedHandler();  // the end of its entrance
    void HiddenHandler() { Close(true); }
    void OnFpsGraph();  // in debug mode
    void OnCreated() override;
    TYPE_OF(RaceResultController, DialogController)

protected:
    void Appear();
    void Hide();
    void FillRows(const RaceData& race, const List<Ptr<Car>>& cars);
    void FitTable();  // to its rows, and to the reason below them
    virtual void FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) = 0;
    static std::string TimeText(float seconds);
    Ptr<RaceResultContext> context;
    List<Ptr<RaceResultItem>> items;

private:
    Task<> ShowRows();
    Task<> BlurBackground();
};

}  // namespace Game
