#pragma once

#include "engine/core/Task.h"
#include "game/data/GameSettings.h"
#include "game/data/UserData.h"

// The part of GlobalData that needs the frame's clock and messages: takes the profile and the settings to the disk and
// back, and tells the player when that fails. Main thread only.
namespace Game::GlobalData {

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

// At a start without a usable profile: keeps settings, configuration and every unreadable save (under another name),
// clears what else the last run left.
void ClearRunFiles();
void ClearSave();  // the player's own wish: nothing of the game stays. Neither touches a file of somebody else.
void ClearAllCarCacheData();

}  // namespace Game::GlobalData
