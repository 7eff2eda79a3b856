#pragma once

#include <functional>
#include <string>

#include "engine/draw/Texture.h"
#include "game/data/ProfileData.h"
#include "game/online/SocialNetworkType.h"

// The player's accounts outside the game: the platform's game services, and a second provider that gives a name.
namespace Game::GameSocialAccountUtils {

SocialNetworkType Platform();  // which sign-in and store the application uses

bool IsAuthenticated();  // signed in with the platform's game services
bool CanSignIn();        // somebody is there to sign in with, and the player hasn't yet
// Leaderboards, championships and other players are open: to who is signed in, and to all where nobody can sign in.
bool CanCompete();
// At the start: asks unless the player declined before. Calls back exactly once, with whether it worked.
void AuthenticateOnLoad(std::function<void(bool)> callback);

void Authenticate(std::function<void(bool)> callback);  // the player's wish; nothing when he is signed in
void LogOut();                                          // of both providers
void ShowLeaderboards();                                // the platform's own; signs in first

void UpdateSocialAccounts(ProfileData& profile);  // takes over the account that is signed in
void UpdateGuestNickname(ProfileData& profile);   // an account's name goes before the one typed in
// What the player types: letters A to Z, digits, - and _ stay, twelve at most. False, with the old name kept, when
// fewer than four are left.
bool SetNickname(const std::string& typed);
void RequestPublicUserPicture(std::function<void(const Ptr<Texture>&)> callback);  // maybe later; none: there is none

// Other players, by the account that is known here; without one nobody is asked.
std::string GetSecondarySocialId(const SocialAccountsData& accounts);  // empty while signed out
SocialNetworkType GetSecondarySocialType(const SocialAccountsData& accounts);
void RequestPublicUserDetails(const SocialAccountsData& accounts, std::function<void(const std::string&)> name,
                              std::function<void(const Ptr<Texture>&)> picture);

bool OpenGameStorePage();                   // false: there is none, or nothing to open it with
void ReportScoreToLeaderboards(int score);  // the platform's league board; nothing while signed out

}  // namespace Game::GameSocialAccountUtils
