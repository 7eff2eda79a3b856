#include "game/online/TopPlayerData.h"

namespace Game {

FIELDS(SeasonDefaultTopLightData, sn_account, flag, nickname, experience, car_short_info)
FIELDS(SeasonDefaultTopHeavyData, car_data, created, ucards)
FIELDS(ChampionshipDailyTopLightData)
FIELDS(ChampionshipDailyTopHeavyData, car_data, ucards)
FIELDS(ChampionshipSeasonTopLightData, sn_account, flag, nickname)

}  // namespace Game
