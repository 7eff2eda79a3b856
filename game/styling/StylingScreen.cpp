#include "game/styling/StylingScreen.h"

#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/camera/OrbitCamera.h"
#include "game/car/CarRenders.h"
#include "game/car/PrerenderCarPlaceController.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/SeasonAccounts.h"
#include "game/styling/CarLook.h"
#include "game/styling/CarPlaceController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(ColorItemContext, Value, ValueSecond, IsPaint, Text, Car, Wheel, IsCarShown, IsWheelShown, IsSelected)
HANDLERS(ColorItemContext, OnClick)
FIELDS(StylingContext, ActiveItemIndex, IsStripOpen, Items)
FIELDS(StylingScreen, strip)
HANDLERS(StylingScreen, NextButtonHandler, PrevButtonHandler, OnHome, OnClickReturnToGarage)

void ColorItemContext::ShowPaint(const PaintConfig& paint) {
    id = paint.id;
    Value = ConfigurationsExtensions::GetColor(paint);
    ValueSecond = ConfigurationsExtensions::GetSpecColor(paint);
    IsPaint = true;
}

void TellCarChanged() {
    EventManager::DispatchEvent(CarChangedEvent());
    SaveGame();
}

Task<> StylingScreen::Open(Ptr<CarData> car) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_EDIT);
    CarPlaceController::Instance()->CreateCarSynchronously(car);
    UiController::Instance()->ShowScreen(ScreenType::Style, car);
    AudioController::Instance()->StartPlay(true, "UI/3331");
    SplashScreenController::Instance()->Hide();
}

void StylingScreen::Initialize(const ScreenData& data) {
    carData = ScreenDataAs<Ptr<CarData>>(data);
    context = ContextOf<StylingContext>(Object());
    SetInit(true);
    OnEnabled();
}

bool StylingScreen::Renew(const ScreenData& data) {
    if (carData == ScreenDataAs<Ptr<CarData>>(data)) return false;
    Initialize(data);
    return true;
}

void StylingScreen::OnEnabled() {
    auto* place = CarPlaceController::Instance();
    if (isInited && place->Car()) OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
}

// The pictures of a car follow its look: when that of now is there, nothing has changed.
void StylingScreen::KeepLook() {
    if (CarRenders::HasCarRender(*carData)) return;
    CacheManager::Clear();
    CarPlaceController::Instance()->Car()->CacheVinylTextures();
    CarRenders::BakeCarRender(carData);
    SeasonAccounts::Renew(User());
    SaveGame();
}

Task<> StylingScreen::Leave() {
    SplashScreenType cover = Type == ScreenType::Style ? SplashScreenType::DEFAULT : SplashScreenType::BLACK;
    co_await SplashScreenController::Instance()->ShowByType(cover);
    OnLeaving();
    KeepLook();
    CarPlaceController::Instance()->Clear();
}

Task<> StylingScreen::OnHome() {
    co_await Leave();
    co_await WayToHub::Open(carData->Model, Type == ScreenType::Style);
}
Task<> StylingScreen::OnClickReturnToGarage() {
    co_await Leave();
    UiController::Instance()->ShowScreen(ScreenType::Garage, carData->Model, false);
}

// ------------------------------------------------------------------------------------------------------------ choices

List<StylingScreen::Choice> StylingScreen::PaintsWith(bool PaintConfig::* flag) {
    List<Choice> choices;
    for (auto& paint : GlobalData::Configurations->Paints)
        if ((*paint).*flag) choices.push_back({paint->id, "", paint});
    return choices;
}

void StylingScreen::ShowChoices(int strip, const List<Choice>& choices, const std::string& current) {
    photographing.Stop();
    context->ActiveItemIndex = strip;
    context->Items.Clear();
    for (auto& choice : choices) {
        auto item = New<ColorItemContext>();
        item->id = choice.id;
        item->Value = Color(0.23f, 0.30f, 0.39f);
        item->Text = choice.text;
        if (choice.paint) item->ShowPaint(*choice.paint);
        item->IsSelected = choice.id == current;
        item->click = [this](ColorItemContext& clicked) { Select(clicked); };
        context->Items.Add(item);
    }
    StartTask(ShowSelected());
}

Task<> StylingScreen::ShowSelected() {
    co_await EndOfFrame();  // only then the choices have their places
    if (int selected = Selected(); selected >= 0) BringIntoView(*context->Items[selected]);
}

void StylingScreen::ShowPictures(Detail detail, Change change) {
    photographing = StartTask(Photograph(detail, std::move(change)));
}

Task<> StylingScreen::Photograph(Detail detail, Change change) {
    // No words that give way to pictures a moment later.
    for (int i = 0; i < context->Items.Count(); ++i) context->Items[i]->Text = "";
    for (int i = 0; i < context->Items.Count(); ++i) {
        Ptr<ColorItemContext> item = context->Items[i];
        auto car = New<CarData>(*carData);
        car->Id.clear();  // a car of nobody: its stickers aren't kept in the place of the player's
        change(*car, item->id);
        auto* studio = PrerenderCarPlaceController::Instance();
        if (detail == Detail::Car) {
            item->Car = studio->CreateCarRenderSide(car, TextureResolution::_256);
            item->IsCarShown = true;
        } else {
            item->Wheel = studio->CreateWheelRender(car, TextureResolution::_256);
            item->IsWheelShown = true;
        }
        co_await NextFrame();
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
    BringIntoView(item);
    Apply(item.id);
}

void StylingScreen::BringIntoView(const ColorItemContext& item) {
    if (SceneObject* shown = strip->FindInChildren<Rows>(true)->ObjectOf(item))
        strip->FindInChildren<ScrollView>(true)->Reveal(RectTransform::Of(*shown), 6);
}

MaterialData* StylingScreen::FindMaterial(MaterialType type) const { return CarLook::FindMaterial(*carData, type); }
ExternalPartData* StylingScreen::FindPart(ExternalPartType type) const { return CarLook::FindPart(*carData, type); }

}  // namespace Game
