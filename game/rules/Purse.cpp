#include "game/rules/Purse.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::Purse {

bool Pay(const Price& price, const std::function<void()>& deliver) {
    Price whole;  // each resource once
    for (const ResourceItem& part : price)
        if (part.Amount > 0) DataModelUtils::AddOrUpdate(whole, part);
    auto isShort = [](const ResourceItem& part) { return !UserProfileExtensions::IsEnoughResources(User(), part); };
    if (auto missing = std::ranges::find_if(whole, isShort); missing != whole.end()) {
        if (Dialogs.ShowShortfall) Dialogs.ShowShortfall(missing->Id, missing->Amount);
        return false;
    }
    // First the goods: each amount is told at once, and who hears it reads them.
    deliver();
    UserProfileExtensions::RemoveResources(User(), whole);
    SaveGame();
    return true;
}

void NewLevel::Show() const {
    if (after > before && Dialogs.ShowLevelUp)
        Tasks::StartFree(Dialogs.ShowLevelUp(prizes, before, after, oldExperience));
}

NewLevel AddExperience(int amount) {
    auto level = [] { return ConfigurationsExtensions::GetLevelCurrent(User())->index; };
    NewLevel reached{.before = level(),
                     .oldExperience = UserProfileExtensions::GetResource(User(), ResourceIdConstants::EXPERIENCE)};
    UserProfileExtensions::AddResource(User(), ResourceIdConstants::EXPERIENCE, amount);
    reached.after = level();
    if (reached.after > reached.before)
        reached.prizes = UserProfileExtensions::GetPrizesOnNewLevel(reached.after, reached.before, true);
    return reached;
}

}  // namespace Game::Purse
