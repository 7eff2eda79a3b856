#include "game/styling/StylingScreen.h"

#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/hub/MapSceneManager.h"
#include "game/presentation/CarRenders.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/styling/CarPlaceController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ColorItemContext, Value, Text, IsSelected)
HANDLERS(ColorItemContext, OnClick)
FIELDS(StylingContext, ActiveItemIndex, Items)
FIELDS(StylingScreen, stage)
HANDLERS(StylingScreen, NextButtonHandler, PrevButtonHandler, OnHome)

namespace {

// Of the car as it was saved last. Edits change the player's own record at once.
std::string savedLook;

}  // namespace

Task<> StylingScreen::Open(Ptr<CarData> car) {
    Started<> cover = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await cover;
    savedLook = CarDataExtensions::GetVisualsMD5Hash(*car);
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_EDIT);
    CarPlaceController::Instance()->CreateCarSynchronously(car);
    UiController::Instance()->ShowScreen(ScreenType::Style, car);
    SplashScreenController::Instance()->Hide();
}

void StylingScreen::Initialize(const ScreenData& data) {
    carData = ScreenDataAs<Ptr<CarData>>(data);
    context = ContextOf<StylingContext>(Object());
    SetInit(true);
    OnEnabled();
}

void StylingScreen::OnEnabled() {
    constexpr float Angle = 226;
    auto* place = CarPlaceController::Instance();
    if (!isInited || !place->Car()) return;
    bool isNew = place->Object().EulerAngles().y == 0;
    (void)isNew, (void)Angle;
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
}

// A changed car gets its pictures anew; they are what the other screens and the next race show.
Task<> StylingScreen::OnHome() {
    const Ptr<CarData> car = carData;
    Started<> cover = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await cover;
    if (CarDataExtensions::GetVisualsMD5Hash(*car) != savedLook) {
        CarPlaceController::Instance()->Car()->CacheVinylTextures();
        CarUtils::BakeCarRender(car);
        CacheManager::Clear();
        EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    }
    CarPlaceController::Instance()->Clear();
    UiController::Instance()->ShowScreen(ScreenType::Map, car->Model, false);
}

// ------------------------------------------------------------------------------------------------------------ choices

List<StylingScreen::Choice> StylingScreen::PaintsWith(bool PaintConfig::*flag) {
    List<Choice> choices;
    for (auto& paint : GlobalData::Configurations->Paints)
        if ((*paint).*flag) choices.push_back({paint->id, ConfigurationsExtensions::GetColor(*paint), ""});
    return choices;
}

void StylingScreen::ShowChoices(int strip, const List<Choice>& choices, const std::string& current) {
    context->ActiveItemIndex = strip;
    context->Items.Clear();
    for (auto& choice : choices) {
        auto item = New<ColorItemContext>();
        item->id = choice.id;
        item->Value = choice.color;
        item->Text = choice.text;
        item->IsSelected = choice.id == current;
        item->click = [this](ColorItemContext& clicked) { Select(clicked); };
        context->Items.Add(item);
    }
}

int StylingScreen::Selected() const {
    for (int i = 0; i < context->Items.Count(); ++i)
        if (context->Items[i]->IsSelected) return i;
    return -1;
}

void StylingScreen::Step(int by) {
    int count = context->Items.Count(), selected = Selected();
    if (count == 0) return;
    int next = by > 0 ? selected + 1 : std::max(selected, 0) - 1 + count;
    Select(*context->Items[next % count]);
}

void StylingScreen::Select(ColorItemContext& item) {
    for (int i = 0; i < context->Items.Count(); ++i) context->Items[i]->IsSelected = context->Items[i].Get() == &item;
    if (SceneObject* shown = FindInChildren<Rows>()->ObjectOf(item))
        FindInChildren<ScrollView>()->Reveal(RectTransform::Of(*shown));
    Apply(item.id);
}

MaterialData* StylingScreen::FindMaterial(MaterialType type) const {
    return First(carData->Materials, [&](auto& material) { return material.Type == type; }).Get();
}
ExternalPartData* StylingScreen::FindPart(ExternalPartType type) const {
    return First(carData->ExternalParts, [&](auto& part) { return part.PartType == type; }).Get();
}

}  // namespace Game
