#include "game/rules/TestDrives.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Purse.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/ResourceTimers.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::TestDrives {

const ResourceItem& GetPrice() {
    static const ResourceItem ticket(ResourceIdConstants::TESTDRIVE_TICKET, 1);
    return ticket;
}

int GetStep() {
    int& step = Profile().TestDriveProgress;
    if (step >= 0 && step < GlobalData::Configurations->TestDrive.Count()) return step;
    step = 0;
    SaveGame();
    return step;
}

Ptr<TestDriveConfig> Config() { return GlobalData::Configurations->TestDrive[GetStep()]; }

bool CanStart() { return UserProfileExtensions::IsEnoughResources(User(), GetPrice()); }

Ptr<RaceData> MakeRace() { return CanStart() ? RaceGenerators::GenerateRace(Config()) : nullptr; }
void TakeTicket() {
    Purse::Pay({GetPrice()}, [] { SeriesUtils::Begin(RaceOrigin::TestDrive, GetPrice()); });
}

TimeSpan GetTimeToTicket() { return ResourceTimers::GetResourceCooldownTimer(GetPrice().Id) - GameDateTime::UtcNow(); }

}  // namespace Game::TestDrives
