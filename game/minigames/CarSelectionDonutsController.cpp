#include "game/minigames/CarSelectionDonutsController.h"

#include <algorithm>

#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarSelectionDonutsItem, Cog, Name, ClassIcon, ClassModelIcon, Image, StageColor, StageColor2)
HANDLERS(CarSelectionDonutsItem, OnClick)
FIELDS(CarSelectionDonutsContext, Items)
FIELDS(CarSelectionDonutsController, cards, targetsController)
HANDLERS(CarSelectionDonutsController, ToMapHandler)

// -------------------------------------------------------------------------------------------------------------- a card

void CarSelectionDonutsItem::Initialize(const Ptr<CarData>& source) {
    Source = source;
    const CarBadge badge(*source);
    Cog = badge.cog;
    Name = LocalizationManager::Get(source->Model);
    ClassIcon = LoadPicture(badge.levelIcon);
    StageColor = badge.levelColor1;
    StageColor2 = badge.levelColor2;
    ClassModelIcon = LoadPicture(badge.classIcon);
    Image = CarRenders::GetCarRender(source);
}

void CarSelectionDonutsItem::OnClick() {
    if (CarSelected) CarSelected(*this);
}

// ---------------------------------------------------------------------------------------------------------- the screen

void CarSelectionDonutsController::Initialize(const ScreenData& data) {
    ScreenController::Initialize(data);
    filter = RaceGenerators::GenerateFilterDonuts();
    filter.onSelected = [this](const std::string& model) { StartTask(Start(model)); };
    MakeItems();
    StartTask(ShowItems());
}
void CarSelectionDonutsController::OnEnabled() {
    ScreenController::OnEnabled();
    if (IsInit()) StartTask(ShowItems());
}

void CarSelectionDonutsController::MakeItems() {
    for (auto& car : User().Cars) {
        if (!Extensions::Contains(filter.models, car->Model)) continue;
        auto item = New<CarSelectionDonutsItem>();
        item->Initialize(car);
        item->CarSelected = [this](auto& chosen) { filter.onSelected(chosen.Source->Model); };
        items.push_back(item);
    }
    std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item->Cog.Get(); });
}

// One a frame: pictures of cars that aren't made yet take their time.
Task<> CarSelectionDonutsController::ShowItems() {
    auto context = ContextOf<CarSelectionDonutsContext>(Object());
    context->Items.Clear();
    targetsController->ClearMarkers();
    SplashScreenController::Instance()->HideImmidiately();
    co_await NextFrame();
    const DateTime began = GameDateTime::UtcNow();
    for (size_t i = 0; i < items.size(); ++i) {
        context->Items.Add(items[i]);
        co_await NextFrame();
        targetsController->CreateMarker(&RectTransform::Of(cards->Child(cards->ChildCount() - 1)));
    }
    Console::Info(Format("Построение списка машин: {0}", (GameDateTime::UtcNow() - began).TotalSeconds()));
}

Task<> CarSelectionDonutsController::Start(std::string model) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    SaveGame();
    Ptr<DonutsData> run = RaceGenerators::GenerateRaceDonuts();
    run->car = UserProfileExtensions::GetCar(User(), model);
    auto* ui = UiController::Instance();
    ui->CloseScreen(*this, false);
    ui->ShowScreen(ScreenType::Donuts, run);
}

Task<> CarSelectionDonutsController::ToMapHandler() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::Map);
}

}  // namespace Game
