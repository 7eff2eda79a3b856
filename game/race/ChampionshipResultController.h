#pragma once

#include "game/race/RaceResultController.h"

namespace Game {

class ChampionshipResultContext : public RaceResultContext {
public:
    Property<std::string> CurrentTime, DeltaTime;  // beside the last won run
    Property<Color> TimeColor = Color(1, 1, 1);
    Property<bool> HasTime, HasDelta, IsFaster, IsSlower, CanRetry;
    TYPE_OF(ChampionshipResultContext, RaceResultContext)
};

// A run of a championship is over: its time beside the last one, and another try.
class ChampionshipResultController : public RaceResultController {
public:
    Color neutralResult{1, 1, 1}, positiveResult, negativeResult;
    void Initialize(bool isWon, float seconds, float lastSeconds);  // 0: there was none
    void OnNextBtnHandler() { Hide(); }
    void OnRetryHandler();  // starts as soon as the hub is there
    TYPE_OF(ChampionshipResultController, RaceResultController)

protected:
    void FinishRow(RaceResultItem&, const RaceData&, const CarControl&) override {}
};

}  // namespace Game
