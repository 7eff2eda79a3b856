#include "game/styling/StyleScreenController.h"

#include "engine/core/TextTools.h"
#include "engine/files/JsonFile.h"
#include "engine/ui/InputField.h"
#include "game/data/Config.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/styling/CarPlaceController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(StyleScreenContext, TotalStyle, Decor)
FIELDS(StyleScreenController, number)
HANDLERS(StyleScreenController, GlassPaintButtonHandler, VinylsButtonHandler, DecorPaintButtonHandler,
         BodyPaintButtonHandler, WheelsButtonHandler, OnNumberTextChangedHandler, OnNumberTextEditEndedHandler)

namespace {
constexpr const char* NoVinyls = "";
}

void StyleScreenController::Initialize(const ScreenData& data) {
    style = ContextOf<StyleScreenContext>(Object());
    StylingScreen::Initialize(data);
    number->SetTextQuietly(carData->Nickname);
}

void StyleScreenController::OnEnabled() {
    StylingScreen::OnEnabled();
    EventManager::AddEventListener(CarChangedEvent::ID, {this, &StyleScreenController::ShowStyle});
    if (isInited) ShowStyle();
}
void StyleScreenController::OnDisabled() {
    EventManager::RemoveEventListener(CarChangedEvent::ID, {this, &StyleScreenController::ShowStyle});
}

void StyleScreenController::ShowStyle() {
    style->TotalStyle = CarDataExtensions::GetStyle(*carData, true);
    const MaterialData* decor = FindMaterial(MaterialType::decor);
    bool isChrome = decor && decor->PaintType == PaintType::Chrome;
    style->Decor = LocalizationManager::Get(isChrome ? "style_chrome" : "style_matt");
}

// --------------------------------------------------------------------------------------------------------- the strips

void StyleScreenController::GlassPaintButtonHandler() {
    const MaterialData* glass = FindMaterial(MaterialType::glass);
    ShowChoices(Glass, PaintsWith(&PaintConfig::type_glass), glass && !glass->Paints.empty() ? glass->Paints[0] : "");
}

void StyleScreenController::VinylsButtonHandler() {
    List<Choice> packs{{NoVinyls, {1, 1, 1}, LocalizationManager::Get("style_no_vinyls")}};
    for (auto& pack : ConfigurationsExtensions::GetConstantArray("tutorial_vinyls_packs"))
        packs.push_back({pack, {1, 1, 1}, LocalizationManager::Get("vinyls_" + pack)});
    ShowChoices(Vinyls, packs, carData->Vinyls.empty() ? NoVinyls : "?");
}

void StyleScreenController::Apply(const std::string& id) {
    auto* place = CarPlaceController::Instance();
    if (context->ActiveItemIndex == Glass) {
        MaterialData* glass = FindMaterial(MaterialType::glass);
        if (!glass) return;
        glass->Paints = {id};
        place->ApplyColor(CarMaterialType::glass);
        return;
    }
    carData->Vinyls = id == NoVinyls
                          ? List<Ptr<VinylItem>>()
                          : ReadJsonFile<List<Ptr<VinylItem>>>(std::string(Config::VINYLS_PACKS_URI) + "/" + id);
    for (auto& vinyl : carData->Vinyls) vinyl->SideType = VinylSideType::Full;
    place->RefreshVinyls();
    EventManager::DispatchEvent(CarChangedEvent());
}

// -------------------------------------------------------------------------------------------------------- the buttons

void StyleScreenController::DecorPaintButtonHandler() {
    MaterialData* decor = FindMaterial(MaterialType::decor);
    if (!decor) return;
    decor->PaintType = decor->PaintType == PaintType::Chrome ? PaintType::Matted : PaintType::Chrome;
    CarPlaceController::Instance()->UpdateDecorPaintType();
    ShowStyle();
}

void StyleScreenController::BodyPaintButtonHandler() {
    UiController::Instance()->ShowScreen(ScreenType::StyleBodyPaint, carData);
}
void StyleScreenController::WheelsButtonHandler() {
    UiController::Instance()->ShowScreen(ScreenType::StyleWheels, carData);
}

// Letters that a plate can't show disappear while they are typed.
void StyleScreenController::OnNumberTextChangedHandler() {
    CarData plate;
    plate.Nickname = ToUpper(number->text);
    CarDataExtensions::FixNickname(plate);
    number->SetTextQuietly(plate.Nickname);
}
void StyleScreenController::OnNumberTextEditEndedHandler() {
    carData->Nickname = number->text;
    CarPlaceController::Instance()->UpdateCarNumber();
}

}  // namespace Game
