#pragma once

#include "game/race/RaceResultController.h"
#include "game/rules/RaceBooking.h"

namespace Game {

// A lost race: how far the player got, and the ways on.
class RaceLooseController : public RaceResultController {
public:
    void Initialize(const Ptr<RaceData>& race, const List<Ptr<Car>>& cars, const RaceFigures& figures,
                    const Booked& booked);
    void Explain(const std::string& key);  // the text of what the player can do better
    void Remark(const std::string& key);   // the text above the ways on
    void InitializeAuto(int rating);       // after a race that drove itself, without a table: the points that it cost

    void Retry();  // the same race again
    void Next() { Hide(); }
    void OnClickNextRaceHandler();
    void OnClickNext() { Close(false); }
    Task<> OfferRetry();  // for a price, which keeps the wins of the series
    Task<> OnClickReturnToSection();
    Task<> OnClickToGarage();
    void OnCreated() override;
    TYPE_OF(RaceLooseController, RaceResultController)

protected:
    void FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) override;

private:
    std::string Score(const RaceGoal& goal, const CarControl& car) const;
    int OwnPlace() const;
    std::string Progress(const RaceData& race) const;
    std::string Reason(const RaceFigures& figures) const;
    Booked booked;
    RaceOrigin origin = RaceOrigin::Random;
};

}  // namespace Game
