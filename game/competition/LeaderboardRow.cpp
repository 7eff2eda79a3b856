#include "game/competition/LeaderboardRow.h"

#include "game/competition/LeaderboardDialogController.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Colors.h"
#include "game/frame/Extensions.h"
#include "game/rules/Blueprints.h"

namespace Game {

FIELDS(LeaderboardRowContext, IsTitle, IsOwn, Title, Prizes, Place, Plate, Level, Name, Value, DebugUid, Avatar, Flag,
       ValueIcon, HasFlag, HasCar, HasRank, CanLook, CarClass, Cog, Rank, Stars, RarityColor)
FIELDS(LeaderboardRow)
HANDLERS(LeaderboardRow, OnClickToShowCase)

void LeaderboardRowContext::ShowPlace(int place) {
    static const Color Others = Colors::Rgba(0x223042FF),
                       First[] = {Colors::Rgba(0x463E27FF), Colors::Rgba(0x3A4859FF), Colors::Rgba(0x453A32FF)};
    Place = place > 0 ? std::to_string(place) : "-";
    Plate = place >= 1 && place <= 3 ? First[place - 1] : Others;
}

void LeaderboardRowContext::ShowCar(const CarDataBestShortInfo& car) {
    const Configurations& config = *GlobalData::Configurations;
    auto model = Extensions::Find(config.Cars_dic, car.model);
    auto kind = First(config.CarClasses, [&](auto& entry) { return entry.id == car.cclass; });
    HasCar = kind != nullptr;
    CarClass = kind ? LoadPicture(kind->icon) : nullptr;
    RarityColor = RarityUtils::GetRarityColor(model ? Blueprints::RarityOf(model->blueprintId) : "");
    Cog = std::to_string(car.cog);
    Rank = std::to_string(car.experience);
    Stars = car.stars;
}

void LeaderboardRow::OnCreated() {
    dialog = Object().FindInParents<LeaderboardDialogController>();
    auto* item = Object().Find<InfiniteScrollerItem>();
    if (!item) return;  // the player's own row below the list
    item->OnChanged.Add(this, &LeaderboardRow::Changed);
    Changed(item->index);
}

void LeaderboardRow::Changed(int to) {
    index = to;
    if (dialog) dialog->FillRow(*ContextOf<LeaderboardRowContext>(Object()), index);
}

void LeaderboardRow::OnClickToShowCase() {
    if (dialog) dialog->OnClickRow(Object().Find<InfiniteScrollerItem>() ? index : -1);
}

}  // namespace Game
