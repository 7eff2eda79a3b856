#include "game/styling/StyleScreenController.h"

#include "engine/core/TextTools.h"
#include "engine/ui/InputField.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/VinylsPacksController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(StyleScreenContext, TotalStyle, Decor, IsTryingPacks, Title, Plate, IsShowBtnReturn)
FIELDS(StyleScreenController, number)
HANDLERS(StyleScreenController, GlassPaintButtonHandler, OnReturn, VinylsButtonHandler, DecorPaintButtonHandler,
         BodyPaintButtonHandler, WheelsButtonHandler, ObvesyButtonHandler, DecalsButtonHandler,
         OnNumberTextChangedHandler, OnNumberTextEditEndedHandler)

static constexpr const char *WholeCar = "undefined", *PlateView = "number";  // of the camera; the plate is behind

StyleScreenContext::StyleScreenContext() {
    Plate = LocalizationManager::Get("style_number_hint");
    ActiveItemIndex.Then([this](int index) {
        IsStripOpen = IsShowBtnReturn = index != 0;
        Title = LocalizationManager::Get(IsShowBtnReturn ? "style_glass_button" : "style_title");
    });
}

void StyleScreenController::Initialize(const ScreenData& data) {
    style = ContextOf<StyleScreenContext>(Object());
    style->ActiveItemIndex = None;
    StylingScreen::Initialize(data);
    originalCarData = New<CarData>(*carData);
    number->SetTextQuietly(CarDataExtensions::OnPlate(carData->Nickname));
}

void StyleScreenController::OnEnabled() {
    StylingScreen::OnEnabled();
    Listen(EventManager::Instance(), CarChangedEvent::ID, &StyleScreenController::ShowStyle);
    if (!isInited) return;
    OrbitCamera::Current()->RotateToTypeId(WholeCar);  // however it was turned meanwhile
    ShowStyle();
}

void StyleScreenController::ShowStyle() {
    style->TotalStyle = CarDataExtensions::GetStyle(*carData, true);
    const MaterialData* decor = FindMaterial(MaterialType::decor);
    bool isChrome = decor && decor->PaintType == PaintType::Chrome;
    style->Decor = LocalizationManager::Get(isChrome ? "style_chrome" : "style_matt");
}

// --------------------------------------------------------------------------------------------------------- the strips

void StyleScreenController::GlassPaintButtonHandler() {
    TurnFromPlate();
    if (context->ActiveItemIndex == Glass) return;
    const MaterialData* glass = FindMaterial(MaterialType::glass);
    ShowChoices(Glass, PaintsWith(&PaintConfig::type_glass), glass && !glass->Paints.empty() ? glass->Paints[0] : "");
}

void StyleScreenController::OnReturn() { context->ActiveItemIndex = None; }

void StyleScreenController::Apply(const std::string& id) {
    MaterialData* glass = FindMaterial(MaterialType::glass);
    if (!glass || context->ActiveItemIndex != Glass) return;
    glass->Paints = {id};
    CarPlaceController::Instance()->ApplyColor(CarMaterialType::glass);
    CarPlaceController::Instance()->RefreshVinyls();  // they are baked onto the tint
    TellCarChanged();
}

// -------------------------------------------------------------------------------------------------------- the buttons

void StyleScreenController::DecorPaintButtonHandler() {
    MaterialData* decor = FindMaterial(MaterialType::decor);
    if (!decor) return;
    TurnFromPlate();
    decor->PaintType = decor->PaintType == PaintType::Chrome ? PaintType::Matted : PaintType::Chrome;
    CarPlaceController::Instance()->UpdateDecorPaintType();
    TellCarChanged();
}

void StyleScreenController::Open(ScreenType type) {
    TurnFromPlate();
    context->ActiveItemIndex = None;
    UiController::Instance()->ShowScreen(type, carData);
}
void StyleScreenController::BodyPaintButtonHandler() { Open(ScreenType::StyleBodyPaint); }
void StyleScreenController::WheelsButtonHandler() { Open(ScreenType::StyleWheels); }
void StyleScreenController::ObvesyButtonHandler() { Open(ScreenType::StyleParts); }
void StyleScreenController::DecalsButtonHandler() { Open(ScreenType::StyleDecals); }

Task<> StyleScreenController::VinylsButtonHandler() {
    TurnFromPlate();
    context->ActiveItemIndex = None;
    auto dialog = UiController::Instance()->ShowDialog<VinylsPacksController>("VinylsPacks");
    dialog->Initialize(carData, originalCarData);
    style->IsTryingPacks = true;
    co_await dialog->Wait();
    style->IsTryingPacks = false;
}

// Letters that a plate can't show disappear while they are typed, and the field tells which it can.
void StyleScreenController::OnNumberTextChangedHandler() {
    carData->Nickname = CarDataExtensions::OnPlate(number->text);
    const bool isWhole = carData->Nickname == ToUpper(number->text);
    style->Plate = LocalizationManager::Get(isWhole ? "style_number_hint" : "style_number_letters");
    number->SetTextQuietly(carData->Nickname);
    CarPlaceController::Instance()->UpdateCarNumber();
    if (OrbitCamera::Current()->CurrentSettings().name != PlateView) OrbitCamera::Current()->RotateToTypeId(PlateView);
}
void StyleScreenController::OnNumberTextEditEndedHandler() {
    style->Plate = LocalizationManager::Get("style_number_hint");
    TellCarChanged();
}

// What else can be chosen is better seen from the front.
void StyleScreenController::TurnFromPlate() {
    if (OrbitCamera::Current()->CurrentSettings().name == PlateView) OrbitCamera::Current()->RotateToTypeId(WholeCar);
}

}  // namespace Game
