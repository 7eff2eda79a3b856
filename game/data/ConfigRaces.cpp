#include "game/data/ConfigRaces.h"

namespace Game {

FIELDS(TrackConfig, id, scene, road, race, ghostrun, timestrial, drag, dragnrace, drift, maxTime, driftPoints, picSmall,
       picBig, minTime, leftTurns, rightTurns)
FIELDS(TrafficConfig, id, prefab)
FIELDS(BotConfig, id, name, icon, filename)
FIELDS(RaceModeConfig, id, desc, icon, infoGraphics)
FIELDS(DonutsConfig, id, type, nDonut, sectorSpeed)
FIELDS(TestDriveConfig, nWin, car, prizeImg, prize, importantPrize)
FIELDS(ChallengeConfig, id, day, challengeType, prize)
FIELDS(CareerConfig, number, title, text, icon, startTime, rival1, rival1Trajectory, rival1Params, rival1Start,
       rival1Replay, rival2, rival2Trajectory, rival2Params, rival2Start, rival2Replay, rival3, rival3Trajectory,
       rival3Params, rival3Start, rival3Replay, trackId, timesOfDay, trafficSet, obstaclesSet, police, playerTrajectory,
       startType, goal, goalText, img, isLimited, techDemand, price, winMoney, winCarExp, winPlayerExp, loot)

List<RivalConfig> CareerConfig::GetAllRivalsConfig() const {
    List<RivalConfig> rivals;
    auto add = [&](const std::string& id, const std::string& lane, float start, const std::string& replay,
                   const List<float>& parameters) {
        if (!id.empty()) rivals.push_back({id, lane, start, replay, parameters});
    };
    add(rival1, rival1Trajectory, rival1Start, rival1Replay, rival1Params);
    add(rival2, rival2Trajectory, rival2Start, rival2Replay, rival2Params);
    add(rival3, rival3Trajectory, rival3Start, rival3Replay, rival3Params);
    return rivals;
}

}  // namespace Game
