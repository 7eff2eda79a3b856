#include "game/data/ConfigProgression.h"

namespace Game {

FIELDS(QuestsConfig, id, action, subject, counterMax, prize, desc, img)
FIELDS(AchievementsConfig, id, index, counterMax, prize, title, description, progress, image)
FIELDS(ContractsConfig, id, lootPerHour, icon, title, description, durationTime)
FIELDS(DailyRewardConfig, id, prizes)
FIELDS(TimeTasksConfig, resource, min, max, coefMin, coefMax, time, description)
FIELDS(TimeSlotsTasksConfig, id, image, slotsPercent, maxSlots, prize, time, description)
FIELDS(MissionSponsoredConfig, id, raceType, action, counterMax, prize, duration)

}  // namespace Game
