#include "game/rules/CarHelp.h"

#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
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

bool CanUpgrade(const Ptr<CarData>& car, bool withCards) {
    if (!car) return false;
    return (withCards && UpgradeRules::HasBetterCard(*car)) || UpgradeRules::CanPayStar(*car);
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

// With one star more it may be too good for the tournament, and he would have to go on in a weaker one.
bool StaysInRace(const RaceData& race, CarData car) {
    auto* tournament = std::get_if<Ptr<TournamentConfig>>(&race.MetaData);
    ++car.Stars;
    return !tournament || Entry::CanEnter(Entry::Of(**tournament), car);
}

bool CanUpgradeFor(const RaceData& race) {
    // There the car is a borrowed one, or the rival is as good as whatever the player brings.
    if (race.Origin == RaceOrigin::TestDrive || race.Origin == RaceOrigin::PVP) return false;
    Ptr<CarData> car = UserProfileExtensions::GetCar(User(), race.PlayerMember()->CarData->Model);
    return CanUpgrade(car, !HasOwnCards(race)) && StaysInRace(race, *car);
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
    if (WereCardsLeftOut(race, figures)) return CarHelp::CardsForTheRace;
    if (race.Origin == RaceOrigin::PVP || IsAtTheLimit(race, figures)) return CarHelp::None;
    if (CanUpgradeFor(race)) return CarHelp::Upgrade;
    return IsAtItsBest(race.PlayerMember()->CarData->Model) ? CarHelp::None : CarHelp::NewParts;
}

}  // namespace Game
