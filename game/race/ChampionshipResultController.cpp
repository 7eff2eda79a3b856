#include "game/race/ChampionshipResultController.h"

#include "game/data/GlobalData.h"
#include "game/race/RaceTexts.h"
#include "game/rules/Championships.h"

namespace Game {

FIELDS(ChampionshipResultContext, CurrentTime, DeltaTime, TimeColor, HasTime, HasDelta, IsFaster, IsSlower, CanRetry)
FIELDS(ChampionshipResultController, neutralResult, positiveResult, negativeResult)
HANDLERS(ChampionshipResultController, OnNextBtnHandler, OnRetryHandler)

// Not when the day has ended during the run.
static bool IsStillOpen() {
    auto championship = Championships::ConfigOf(Profile().ChampionshipLastID);
    return championship && Championships::IsOpen(*championship);
}

void ChampionshipResultController::Initialize(bool isWon, float seconds, float lastSeconds) {
    auto result = ContextOf<ChampionshipResultContext>(Object());
    if (!isWon) seconds = 0;
    const int delta = RoundToInt((seconds - lastSeconds) * 1000);  // what the player can't see is no change
    result->CanRetry = IsStillOpen();
    result->HasTime = isWon;
    result->CurrentTime = RaceTexts::ToChampionshipTime(seconds);
    result->TimeColor = !isWon                           ? negativeResult
                        : lastSeconds <= 0 || delta == 0 ? neutralResult
                        : delta < 0                      ? positiveResult
                                                         : negativeResult;
    result->HasDelta = lastSeconds > 0 && seconds > 0;
    result->IsSlower = delta > 0;
    result->IsFaster = delta < 0;
    result->DeltaTime = (delta > 0 ? "+" : delta < 0 ? "−" : "") + RaceTexts::ToChampionshipTime(seconds - lastSeconds);
    Appear();
}

void ChampionshipResultController::OnRetryHandler() {
    User().RetryCurrentRace = IsStillOpen();
    Hide();
}

}  // namespace Game
