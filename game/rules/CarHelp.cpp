#include "game/rules/CarHelp.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/EntryRules.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

namespace {

// In tournaments and duels a car wears cards that were chosen for the race: those of the garage don't help there.
bool HasOwnCards(const RaceData& race) {
    return race.Origin == RaceOrigin::Tournament || race.Origin == RaceOrigin::PVP;
}

bool CanUpgrade(const Ptr<CarData>& car, bool withCards) {
    if (!car) return false;
    return (withCards && UpgradeRules::FindBetterCard(*car)) || UpgradeRules::CanPayStar(*car);
}

// A quest asks for a common car, and the player goes on with it.
bool HasFarBetterCar(const RaceData& race) {
    constexpr float Far = 1.2f;
    const bool isFreeToChoose = SeriesUtils::GetProgress(race.Origin);
    Ptr<CarData> driven = UserProfileExtensions::GetCar(User(), race.PlayerMember()->CarData->Model);
    return isFreeToChoose && driven && std::ranges::any_of(User().Cars, [&](auto& car) {
               return static_cast<float>(CarDataExtensions::GetCog(car)) >
                      Far * static_cast<float>(CarDataExtensions::GetCog(driven));
           });
}

bool HasBestCards(const std::string& model, int rating) {
    Ptr<CarData> own = UserProfileExtensions::GetCar(User(), model);
    return own && rating >= CarDataExtensions::GetCogMax(*own);
}

// Who may enter. In a duel that is any car which isn't better than the rival's, who has won.
EntryRules RulesOf(const RaceData& race, const RaceFigures& figures) {
    if (race.Origin == RaceOrigin::PVP) return {.cogMax = figures.winnersRating};
    auto* tournament = std::get_if<Ptr<TournamentConfig>>(&race.MetaData);
    return tournament ? Entry::Of(**tournament) : EntryRules();
}

bool WereCardsLeftOut(const RaceData& race, const EntryRules& rules) {
    if (!HasOwnCards(race)) return false;
    const CarData& car = *race.PlayerMember()->CarData;
    if (race.Origin == RaceOrigin::PVP) return Entry::CanAddCard(rules, car, car.UpgradeCards);
    auto run = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    return Entry::CanAddCard(rules, car, Tournaments::LastCards(*run, car));
}

// With better cards or more stars the car couldn't enter any more, or not reach a rival whom no limit binds.
bool IsAtTheLimit(const EntryRules& rules, const RaceFigures& figures) {
    constexpr float Near = 0.95f;
    const auto limit = static_cast<float>(rules.cogMax);
    return rules.cogMax > 0 &&
           (figures.winnersRating > rules.cogMax || static_cast<float>(figures.rating) >= Near * limit);
}

// With one star more it may be too good to enter, and he would have to go on in a weaker one.
bool StaysInRace(const EntryRules& rules, CarData car) {
    if (UpgradeRules::GetNextStar(car)) ++car.Stars;
    return Entry::CanEnter(rules, car);
}

bool CanUpgradeFor(const RaceData& race, const EntryRules& rules) {
    if (race.Origin == RaceOrigin::TestDrive) return false;  // in a borrowed car
    Ptr<CarData> car = UserProfileExtensions::GetCar(User(), race.PlayerMember()->CarData->Model);
    return CanUpgrade(car, !HasOwnCards(race)) && StaysInRace(rules, *car);
}

}  // namespace

bool CanUpgradeActiveCar() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (!car) return false;
    const CarConfig& config = *GlobalData::Configurations->Cars_dic.at(car->Model);
    std::optional<UpgradeRules::StarStep> star = UpgradeRules::GetNextStar(*car);
    return CarDataExtensions::CanIncreaseSkill(*car) ||
           (star && UserProfileExtensions::GetResource(User(), config.blueprintId) >= star->blueprints);
}

CarHelp HelpAfterDefeat(const RaceData& race, const RaceFigures& figures) {
    const EntryRules rules = RulesOf(race, figures);
    if (WereCardsLeftOut(race, rules)) return CarHelp::CardsForTheRace;
    if (IsAtTheLimit(rules, figures)) return CarHelp::None;
    if (HasFarBetterCar(race)) return CarHelp::OtherCar;
    if (CanUpgradeFor(race, rules)) return CarHelp::Upgrade;
    return HasBestCards(race.PlayerMember()->CarData->Model, figures.rating) ? CarHelp::None : CarHelp::NewParts;
}

}  // namespace Game
