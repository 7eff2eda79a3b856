#pragma once

namespace Game::GameSocialAccountUtils {

bool IsAuthenticated();                     // signed in with the platform's game services; none is connected yet
void ReportScoreToLeaderboards(int score);  // the platform's league board; nothing while signed out

}  // namespace Game::GameSocialAccountUtils
