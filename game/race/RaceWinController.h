#pragma once

#include "game/race/RaceResultController.h"

namespace Game {

class RaceWinController : public RaceResultController {
public:
    void Initialize(const Ptr<RaceData>& race, const List<Ptr<Car>>& cars);
    void OnNextBtnHandler() { Hide(); }
    TYPE_OF(RaceWinController, RaceResultController)

protected:
    void FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) override;

private:
    void ShowRank();
};

}  // namespace Game
