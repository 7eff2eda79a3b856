#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"

// The save file and its backup. Safe from any thread: works on texts and files only, never on the live profile.
namespace Game::ProfileFiles {

std::string ToText(const UserData& user);  // main thread; 2 ms at most

// Numbers a text when it is made, so that an older one never replaces a newer one, whichever worker comes first.
int64_t NextNumber();

// The last readable file becomes the backup, so neither a failed save nor a crash costs both; unless it isn't proven
// yet: then an older backup stays. A file that can't be read is kept under another name: its progress may be whole, and
// only its owner or its version be another. Throws for a full disk and for a text that a load would refuse; the old
// files are then as they were.
void Write(const std::string& text, int64_t number, bool isProven = true);

// The save, else its backup, else none. `faults` tells what could not be read.
Ptr<UserData> Read(std::string& faults);

// The same for who goes on with it, and will write soon: what could not be read has another name from now on. `kept`
// is that of the newest such file, empty when there is none.
Ptr<UserData> Load(std::string& faults, std::string& kept);

// The files get other names, so that the next load takes the backup or none, and nothing overwrites them. What was on
// its way to the disk is dropped.
struct Moved {
    std::string path, name;  // no name: there was no such file
};
std::vector<Moved> SetAside();
std::vector<Moved> SetMainAside();
void GiveBack(const std::vector<Moved>& files);  // what stands in their places since then goes
void DropLateOnes();                             // saves that are on their way to the disk: their game is given up
bool HasBackup();                                // one that can be read

}  // namespace Game::ProfileFiles
