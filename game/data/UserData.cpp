#include "game/data/UserData.h"

namespace Game {

FIELDS(UserSaveData, UserProfileData, Cars, AreSpokesSecond)

}  // namespace Game
