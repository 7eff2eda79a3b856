#include "game/data/ConfigCompetition.h"

namespace Game {

FIELDS(LeagueConfig, index, ratingMin, name, ratingWin, ratingLoose, silverWin, useXpWin, carXPwin, enginePower,
       nitroPower, maxSpeed, nitroTimeMax, mass, traction, gearbox, control, nitroGeneration, trackTimeLimit,
       prizeForUnlock, raceTypes, unlockedCars, carXPloose)
FIELDS(TournamentConfig, id, day, name, raceType, carClass, carRarity, carModels, partRarity, partBrands, cogMin,
       cogMax, userLevel, looseMax, prizeSilver, prizeCardsAmount, restartPrice, enginePower, nitroPower, maxSpeed,
       nitroTimeMax, mass, traction, gearbox, control, nitroGeneration)
FIELDS(ChampionshipConfig, id, slot, day, img, title, titleRaceType, titleCarRarity, titleCarClass, carClass, carRarity,
       partRarity, partBrands, carModels, cogMin, cogMax, raceType, track, trafficSet, obstaclesSet, startType,
       playerTrajectory, startTime, parTime, daytime, police, prize_top1, prize_top10, prize_top25, prize_top100,
       prize_top500, prize_top1000)
FIELDS(SeasonRewardsConfig, id, prize_top1, prize_top2, prize_top3, prize_top10, prize_top50, prize_top100,
       prize_top250, prize_top500, prize_top1000)
FIELDS(SeriesBotsConfig, id, rival1, rival2, rival3)
FIELDS(SeriesMissionsConfig, chapter, n, racePrize, timestrialPrize, dragPrize, driftPrize, donutsPrize)
FIELDS(SeriesPrizePoolConfig, index, prize)
FIELDS(PathToGloryConfig, points, prize)
FIELDS(LuckyCarsConfig, car, n, duration, prizes)

}  // namespace Game
