#include "game/rules/RaceRetry.h"

#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Purse.h"
#include "game/rules/SeriesUtils.h"

namespace Game::RaceRetry {

static bool Sell(RaceOrigin origin, const Purse::Price& price) {
    SeriesProgressData* series = SeriesUtils::GetProgress(origin);
    if (series && !series->ResetWins) return true;  // kept already: two fingers pay once
    return Purse::Pay(price, [&] {
        if (series) SeriesUtils::KeepStreak(*series);
    });
}

int GetPrice() { return ConfigurationsExtensions::GetConstantInt("retry_race_price"); }
bool Buy(RaceOrigin series) { return Sell(series, {{ResourceIdConstants::GOLD, GetPrice()}}); }
void Give(RaceOrigin series) { Sell(series, {}); }

}  // namespace Game::RaceRetry
