#include "game/rules/CarHelp.h"

#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

namespace {

// In tournaments and duels a car wears cards that were chosen for the race: those of the garage don't help there.
bool HasOwnCards(const RaceData& race) {
    return race.Origin == RaceOrigin::Tournament || race.Origin == RaceOrigin::PVP;
}

// One of those that the garage marks makes it better, and he has the silver if its slot must be raised.
bool HasBetterCard(const CarData& car, int slot) {
    const int now = Entry::CogWith(car, car.UpgradeCards);
    return Extensions::Exists(UpgradeRules::GetWaitingCards(car, slot), [&](auto& card) {
        List<std::string> cards = car.UpgradeCards;
        cards[slot] = card->Id;
        int price = UpgradeRules::GetSlotPrice(car, slot, DataModelUtils::GetLevel(*card));
        return Entry::CogWith(car, cards) > now &&
               UserProfileExtensions::IsEnoughResources(User(), ResourceItem(ResourceIdConstants::SILVER, price));
    });
}

bool CanUpgrade(bool withCards) {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (!car) return false;
    for (int slot = 0; slot < car->UpgradeCards.Count() && withCards; ++slot)
        if (HasBetterCard(*car, slot)) return true;
    return CarUtils::GetCanStarUpgrade(ConfigurationsExtensions::GetStockConfiguration(*car)->blueprintId) &&
           UserProfileExtensions::IsEnoughResources(User(), UpgradeRules::GetNextStar(*car)->price);
}

bool IsAtItsBest(const std::string& model) {
    Ptr<CarData> own = UserProfileExtensions::GetCar(User(), model);
    return own && !UpgradeRules::GetNextStar(*own) &&
           CarDataExtensions::GetCog(own) >= CarDataExtensions::GetCogMax(*own);
}

bool WereCardsLeftOut(const RaceData& race, const RaceFigures& figures) {
    if (!HasOwnCards(race)) return false;
    const CarData& car = *race.PlayerMember()->CarData;
    auto* tournament = std::get_if<Ptr<TournamentConfig>>(&race.MetaData);
    if (!tournament)  // a duel: his car may be as good as the winner's
        return Entry::CanAddCard({.cogMax = figures.winnersRating}, car, car.UpgradeCards);
    auto run = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    return Entry::CanAddCard(Entry::Of(**tournament), car, Tournaments::LastCards(*run, car));
}

// With better cards or more stars the car couldn't enter any more, or not reach a rival whom no limit binds.
bool IsAtTheLimit(const RaceData& race, const RaceFigures& figures) {
    constexpr float Near = 0.95f;
    auto* tournament = std::get_if<Ptr<TournamentConfig>>(&race.MetaData);
    if (!tournament || (*tournament)->cogMax <= 0) return false;
    const auto limit = static_cast<float>((*tournament)->cogMax);
    return static_cast<float>(figures.winnersRating) > limit || static_cast<float>(figures.rating) >= Near * limit;
}

}  // namespace

bool CanUpgradeActiveCar() { return CanUpgrade(true); }
bool CanUpgradeFor(const RaceData& race) {
    return race.Origin != RaceOrigin::TestDrive && CanUpgrade(!HasOwnCards(race));  // there the car is a borrowed one
}

CarHelp HelpAfterDefeat(const RaceData& race, const RaceFigures& figures) {
    if (WereCardsLeftOut(race, figures)) return CarHelp::CardsForTheRace;
    if (IsAtTheLimit(race, figures)) return CarHelp::None;
    if (CanUpgradeFor(race)) return CarHelp::Upgrade;
    return IsAtItsBest(race.PlayerMember()->CarData->Model) ? CarHelp::None : CarHelp::NewParts;
}

}  // namespace Game
