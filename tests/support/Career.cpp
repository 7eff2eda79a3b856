#include "tests/support/Career.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ShedulledUpdates.h"

using namespace Game;

void Career::Reach(int level) {
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromHours(24));
    ShedulledUpdates::RefreshSeasonRankings();  // one that ends that day has no points to cut yet, and tells nothing
    const Configurations& config = *GlobalData::Configurations;
    const int last = config.Levels.Count();
    auto share = [level, last](int whole) { return std::max(whole * level / last, 1); };
    UserData& user = User();
    ProfileData& profile = *user.UserProfileData;
    profile.TutorialProgress = TutorialStage::COMPLETED;
    for (int i = 0; i < share(config.Cars.Count()); ++i) {
        const CarConfig& model = *config.Cars[i];
        Ptr<CarData> car = First(user.Cars, [&](auto& own) { return own.Model == model.id; });
        if (!car) user.Cars.push_back(car = CarBuilding::ToCarData(model));
        car->Stars = share(model.starsMax);
        car->FinishCount = share(100'000);
    }
    for (int i = 0; i < share(config.CarUpgradeCards.Count()); ++i) {
        const CarUpgradeCardsConfig& kind = *config.CarUpgradeCards[i];
        Ptr<CarCardData> card = First(profile.CarUpgradeCards, [&](auto& own) { return own.Id == kind.id; });
        if (!card) profile.CarUpgradeCards.push_back(card = New<CarCardData>());
        card->Id = kind.id;
        card->Level = share(kind.cardsPerLevel.Count() + 1);
    }
    for (auto& resource : config.Resources)
        if (resource->type == ResourceTypeConstants::BLUEPRINT || resource->type == ResourceTypeConstants::UPGRADE_CARD)
            profile.Resources[resource->id] = share(999);
    for (const char* money : {"silver", "gold"}) profile.Resources[money] = share(12'345'678);
    profile.Resources["xp"] = config.Levels[std::min(level, last) - 1]->minExp + 1;
    profile.Resources["league_rating_points"] = share(2 * config.League.back()->ratingMin);
    CarContextManager::Instance()->CreateListCars();
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    EventManager::DispatchEvent(EventTypeConstants::NEW_DAY_STARTED);
    SaveGame();
}
