#pragma once

#include <string>

#include "game/data/UserData.h"

// The save file and its backup. Safe from any thread: works on texts and files only, never on the live profile.
namespace Game::ProfileFiles {

std::string ToText(const UserData& user);  // main thread; 2 ms at most

// Numbers a text when it is made, so that an older one never replaces a newer one, whichever worker comes first.
int64_t NextNumber();

// The last readable file becomes the backup, so neither a failed save nor a crash costs both; unless it isn't proven
// yet: then an older backup stays. Throws for a full disk and for a text that a load would refuse; the old files are
// then as they were.
void Write(const std::string& text, int64_t number, bool isProven = true);

// The save, else its backup, else none. `faults` tells what could not be read.
Ptr<UserData> Read(std::string& faults);

// After a load that gave none: the files get other names, so that nothing overwrites what may still be rescued. Even
// those that can be read by now: a disk may have failed for a moment.
void SetAside();
void SetMainAside();  // the next load takes the backup
bool HasBackup();     // one that can be read

}  // namespace Game::ProfileFiles
