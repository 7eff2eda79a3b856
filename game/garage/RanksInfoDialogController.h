#pragma once

#include "engine/draw/Texture.h"
#include "engine/ui/ScrollView.h"
#include "game/data/CarData.h"
#include "game/ui/DialogController.h"
#include "game/ui/MilestoneContext.h"

namespace Game {

class RanksInfoDialogContext : public Context {
public:
    Property<bool> IsTour;  // which page is open
    Property<Ptr<Texture>> CarImage;
    Property<std::string> CarName, RankText, CurrentPoints;
    Property<std::string> TourTitle, TourTimer, NeedWinsInfo;
    Property<std::string> AdditionalRating;  // "+1", for a race
    Collection<MilestoneContext> Ranks;      // all but the first, which has no prize
    TYPE_OF(RanksInfoDialogContext, Context)
};

// The ranks of one car. The second page is the racing tour of the week: the same ranks, by the points of races, with
// what the VIP status adds.
class RanksInfoDialogController : public DialogController {
public:
    Ref<ScrollView> scroller;
    float speedProgressAnimation = 4;  // of the tour's bars: so many fill in a second
    void Initialize(const Ptr<CarData>& car);
    void ShowTour(bool isShown);
    void OnEnabled() override;
    void OnDisabled() override { CancelInvoke(); }
    TYPE_OF(RanksInfoDialogController, DialogController)

private:
    int Points() const;  // of the page that is open
    void Fill();
    void UpdateTimer();
    void Claim(int index);
    Task<> ScrollToNext();
    Task<> FillBars();
    Ptr<RanksInfoDialogContext> context;
    Ptr<CarData> carData;
    Started<> filling;  // the bars of the tour
};

}  // namespace Game
