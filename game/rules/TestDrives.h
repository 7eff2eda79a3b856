#pragma once

#include "game/rules/RaceData.h"

// A ladder of races in cars that the player may not own. Each start costs a ticket; each win leads one step on, and
// after the last one it begins anew.
namespace Game::TestDrives {

const ResourceItem& GetPrice();
int GetStep();                  // the one that is driven next
Ptr<TestDriveConfig> Config();  // of that step
bool CanStart();
Ptr<RaceData> MakeRace();    // none without a ticket
void TakeTicket();           // when that race opens
TimeSpan GetTimeToTicket();  // not above zero when none is on its way

}  // namespace Game::TestDrives
