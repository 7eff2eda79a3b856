#include "game/rules/Autoraces.h"

#include "game/data/GlobalData.h"
#include "game/rules/CarUtils.h"
#include "game/rules/Purse.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::Autoraces {

const ResourceItem& GetPrice() {
    static const ResourceItem ticket(ResourceIdConstants::AUTOPILOT_TICKET, 1);
    return ticket;
}

bool IsOffered(RaceOrigin series) {
    return RaceGenerators::OfSeries(series) && Profile().TutorialProgress != TutorialStage::FIRST_RACE;
}

std::optional<AutoraceSeriesRaceData> Run(RaceOrigin series) {
    Ptr<CarData> player = UserProfileExtensions::GetActiveCar(User());
    if (!IsOffered(series) || !player || !UserProfileExtensions::IsEnoughResources(User(), GetPrice())) return {};
    SeriesUtils::Validate(*SeriesUtils::GetProgress(series));
    List<Ptr<RaceMember>> rivals = SeriesUtils::HandOutRivals();
    if (rivals.empty()) {
        SeriesUtils::GenerateSeriesRivals(player, series);
        rivals = SeriesUtils::HandOutRivals();
    }
    Ptr<RaceData> race = RaceGenerators::OfSeries(series)(player, rivals, true);

    AutoraceSeriesRaceData result{.playerCar = player};
    auto drive = [&] {
        SeriesUtils::Begin(series);
        result.isWon = CarUtils::GetAutoraceResult();
        Booked booked = RaceBooking::Book(*race, {.isWon = result.isWon, .isFinished = true});
        result.prizes = booked.prizes;
        result.rating = booked.rating.value_or(0);
    };
    if (!Purse::Pay({GetPrice()}, drive)) return {};
    return result;
}

}  // namespace Game::Autoraces
