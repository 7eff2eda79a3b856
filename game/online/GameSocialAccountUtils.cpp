#include "game/online/GameSocialAccountUtils.h"

namespace Game::GameSocialAccountUtils {

bool IsAuthenticated() { return false; }
void ReportScoreToLeaderboards(int) {}

}  // namespace Game::GameSocialAccountUtils
