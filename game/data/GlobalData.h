#pragma once

#include "engine/core/Task.h"
#include "game/data/Configurations.h"
#include "game/data/GameSettings.h"
#include "game/data/UserData.h"

namespace Game {

// What there is once in the process. Main thread only.
namespace GlobalData {
extern Ptr<UserData> UserProfile;                 // none until the start has loaded or made it
extern Ptr<Game::Configurations> Configurations;  // the current one; a new one replaces it whole
extern Ptr<Game::GameSettings> GameSettings;
extern int ClientVersion;   // a * 10000 + b * 100 + c of the running client a.b.c; set at the start
extern bool IsDebug;        // debug mode unlocked
extern bool ShowDebugMenu;  // debug menu offered

// Saving turns the profile into text at the end of the frame, when no change is half done; a worker encrypts and
// writes that.
Task<> SaveProfileAsync();
Task<bool> TrySaveProfileAsync();        // the same without a word to the player; false when it isn't on the disk
bool SaveProfile();                      // at once, and waits until it is written; for pause and quit
Task<Ptr<UserData>> LoadProfileAsync();  // none when there is no usable profile
// After a fault a change may be half done: nothing is saved any more until a profile is loaded. From any thread.
void SuspectProfile();

// The settings file, or `fresh` for a new install, which is saved at once. Whoever starts the game applies them.
void LoadSettings(const Game::GameSettings& fresh);
void SaveSettings();

// Makes the built-in configuration current, unless there is one and it isn't forced. Throws when it can't be read;
// the current one then stays.
void LoadConfigurations(bool forced);

// At a start without a usable profile: keeps settings, configuration and every unreadable save (under another name),
// clears what else the last run left.
void ClearRunFiles();
void ClearSave();  // the player's own wish: nothing of the game stays. Neither touches a file of somebody else.
void ClearAllCarCacheData();
}  // namespace GlobalData

// The player and his progress. There is one in the process.
inline UserData& User() { return *GlobalData::UserProfile; }
inline ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }

}  // namespace Game
