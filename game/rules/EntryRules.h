#pragma once

#include "game/data/ConfigCars.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/UserData.h"

namespace Game {

// Who may enter a tournament, a championship or a duel. An empty list allows all.
struct EntryRules {
    List<std::string> carModels, carClass, carRarity;
    List<std::string> partRarity, partBrands;  // of the cards
    int cogMin = 0, cogMax = 0;                // of the car with its cards; 0 or less = no limit
};

// Which of the player's cars and cards those are.
namespace Entry {

EntryRules Of(const TournamentConfig& config);
EntryRules Of(const ChampionshipConfig& config);

constexpr int Slots = 6;  // for cards

bool AllowsModel(const EntryRules& rules, const CarConfig& car);  // by name, class and rarity
bool CanEnter(const EntryRules& rules, const CarData& car);       // without cards it is within the upper limit, too
List<Ptr<CarData>> CarsFor(const EntryRules& rules);              // the player's; the first one of each model
bool AllowsCard(const EntryRules& rules, const CarCardDataBase& card, int slot);
List<Ptr<CarCardData>> CardsFor(const EntryRules& rules, int slot);  // of the player
// The player has a card for one of the car's empty slots, and the car stays within the limit with it.
bool CanAddCard(const EntryRules& rules, const CarData& car, const List<std::string>& cards);
// The strongest that the car can enter with, whatever it wears: the best for one slot after the other.
List<std::string> BestCards(const EntryRules& rules, const CarData& car);
bool AllowsCog(const EntryRules& rules, int cog);                 // the limits themselves are allowed
int CogWith(const CarData& car, const List<std::string>& cards);  // these are the player's

// A race is described with the cards that its car wears at that moment.
class Wearing {
public:
    Wearing(CarData& car, const List<std::string>& cards) : car(car), own(car.UpgradeCards) { Wear(cards); }
    ~Wearing() { Wear(own); }
    Wearing(const Wearing&) = delete;

private:
    void Wear(const List<std::string>& cards);
    CarData& car;
    List<std::string> own;
};

}  // namespace Entry

}  // namespace Game
