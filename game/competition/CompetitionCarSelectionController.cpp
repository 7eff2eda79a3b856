#include "game/competition/CompetitionCarSelectionController.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "game/car/CarRenders.h"
#include "game/competition/CompetitionCarPrepareController.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CompetitionCardItem, HasCard, CardImage)
FIELDS(CompetitionCarItem, Image, Name, CogText, ClassIcon, Stars, RarityColor, IsSelected, Slots)
HANDLERS(CompetitionCarItem, ClickHandler)
FIELDS(CompetitionCarSelectionContext, Cars, CanGoOn, HasPoints, PvpPoints)
FIELDS(CompetitionCarSelectionController)
HANDLERS(CompetitionCarSelectionController, NextHandler)

void CompetitionCardItem::Initialize(const std::string& id) {
    CarCardDataBase card;
    card.Id = id;
    auto config = DataModelUtils::GetConfig(card);
    HasCard = config != nullptr;
    if (config) CardImage = ResourcesManager::Load<Sprite>("Sprites/{0}", config->imgObject);
}

void CompetitionCarItem::Initialize(const Competition& competition, const Ptr<CarData>& car) {
    List<std::string> cards = competition.LastCards(*car);
    carData = car;
    cogBase = Entry::CogWith(*car, cards);
    CogText = competition.CogText(*car, cards);
    Name = LocalizationManager::Get(car->Model);
    Image = CarRenders::GetCarRender(car);
    const CarBadge badge(*car, cogBase);
    ClassIcon = LoadPicture(badge.classIcon);
    RarityColor = badge.rarityColor;
    Stars = car->Stars;
    if (!competition.isAboutCards) return;
    for (auto& card : cards) {
        auto slot = New<CompetitionCardItem>();
        slot->Initialize(card);
        Slots.Add(slot);
    }
}

void CompetitionCarItem::ClickHandler() {
    if (clickHandler) clickHandler(*this);
}

void CompetitionCarSelectionController::Initialize(const Ptr<Competition>& of, const Ptr<CarData>& marked,
                                                   Chosen chosen) {
    context = ContextOf<CompetitionCarSelectionContext>(Object());
    competition = of;
    onChosen = std::move(chosen);
    context->HasPoints = competition->rate.has_value();
    context->PvpPoints = std::to_string(Profile().GetResource(ResourceIdConstants::PVP_POINTS));
    FilterCars(marked);
}

void CompetitionCarSelectionController::FilterCars(const Ptr<CarData>& marked) {
    List<Ptr<CompetitionCarItem>> items;
    for (auto& car : competition->Cars()) {
        auto item = New<CompetitionCarItem>();
        item->Initialize(*competition, car);
        item->clickHandler = [this](auto& chosen) { Select(chosen); };
        items.push_back(item);
    }
    std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item->cogBase; });
    for (auto& item : items) context->Cars.Add(item);
    context->CanGoOn = !items.empty();
    if (items.empty()) return;
    auto found = std::ranges::find_if(items, [&](auto& item) { return item->carData == marked; });
    Select(found == items.end() ? *items[0] : **found);
    auto* view = Object().FindInChildren<ScrollView>();
    if (found != items.end() && view)
        StartTask(Extensions::ScrollToElementNextFrame(view, static_cast<int>(found - items.begin()), items.Count()));
}

void CompetitionCarSelectionController::Select(const CompetitionCarItem& chosen) {
    for (auto& item : context->Cars) item->IsSelected = item.Get() == &chosen;
}

Task<> CompetitionCarSelectionController::NextHandler() {
    Ptr<CarData> car;
    for (auto& item : context->Cars)
        if (item->IsSelected) car = item->carData;
    if (!car) co_return;
    if (onChosen) {
        onChosen(car);
        Close(true);
        co_return;
    }
    auto prepare =
        UiController::Instance()->ShowDialog<CompetitionCarPrepareController>(competition->dialogs + "CarPrepare");
    prepare->Initialize(competition, car);
    if (competition->keepsCarList) {
        co_await prepare->Wait();
        if (!prepare->Result) co_return;
    }
    Close(true);
}

}  // namespace Game
