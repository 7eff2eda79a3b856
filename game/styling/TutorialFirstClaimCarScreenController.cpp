#include "game/styling/TutorialFirstClaimCarScreenController.h"

#include "engine/core/TextTools.h"
#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceStarter.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarLook.h"
#include "game/styling/CarPlaceController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TutorialFirstClaimCarScreenContext, StepBodyColors, StepWheels, StepVinyls)
FIELDS(TutorialFirstClaimCarScreenController)
HANDLERS(TutorialFirstClaimCarScreenController, OnClickNext, OnClickPrev, OnClickRace)

using ConfigurationsExtensions::GetConstantIds;

namespace {

// A set of wheels in the configuration: rim, its two paints, stance, size of the rim.
List<std::string> Fields(const std::string& set) {
    auto fields = Split(set, '-');
    return {fields.begin(), fields.end()};
}
constexpr int WheelFields = 5;

void Wheels(CarData& car, const std::string& set) {
    const List<std::string> fields = Fields(set);
    if (MaterialData* rim = CarLook::FindMaterial(car, MaterialType::rim)) rim->Paints = {fields[1], fields[2]};
    if (ExternalPartData* disk = CarLook::FindPart(car, ExternalPartType::disk)) disk->PartId = fields[0];
}

List<Ptr<VinylItem>> PackOf(const std::string& id) {
    return id.empty() ? List<Ptr<VinylItem>>() : VinylRules::ReadPack(id);
}

}  // namespace

void TutorialFirstClaimCarScreenController::Initialize(const ScreenData&) { StartTask(Display()); }

void TutorialFirstClaimCarScreenController::OnEnabled() {
    StylingScreen::OnEnabled();
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
}

Task<> TutorialFirstClaimCarScreenController::Display() {
    co_await UiController::LoadScene("Menu");
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_EDIT);
    CarPlaceController::Instance()->CreateCarSynchronously(car);
    StylingScreen::Initialize(car);
    OrbitCamera::Current()->RotateToTypeId("undefined");
    AudioController::Instance()->StartPlay(true, "UI/3331");
    ShowStep(0);
    SplashScreenController::Instance()->Hide();
}

// --------------------------------------------------------------------------------------------------------------- steps

void TutorialFirstClaimCarScreenController::ShowStep(int number) {
    step = static_cast<FirstClaimStep>(Clamp(number, 0, 2));
    auto shown = ContextOf<TutorialFirstClaimCarScreenContext>(Object());
    shown->StepBodyColors = step == FirstClaimStep::BodyColors;
    shown->StepWheels = step == FirstClaimStep::Wheels;
    shown->StepVinyls = step == FirstClaimStep::Vinyls;
    if (step == FirstClaimStep::BodyColors) return ShowColors();
    step == FirstClaimStep::Wheels ? ShowWheels() : ShowVinyls();
}

void TutorialFirstClaimCarScreenController::ShowColors() {
    List<Choice> colors;
    for (auto& id : GetConstantIds("tutorial_body_colors"))
        if (auto paint = ConfigurationsExtensions::GetPaint(id)) colors.push_back({id, "", paint});
    const MaterialData* body = FindMaterial(MaterialType::body);
    ShowChoices(1, colors, body && !body->Paints.empty() ? body->Paints[0] : "");
}

void TutorialFirstClaimCarScreenController::ShowWheels() {
    List<Choice> sets;
    std::string now;
    const ExternalPartData* disk = FindPart(ExternalPartType::disk);
    for (auto& set : GetConstantIds("tutorial_wheels")) {
        if (Fields(set).Count() < WheelFields) continue;
        if (disk && now.empty() && Fields(set)[0] == disk->PartId) now = set;
        sets.push_back({set, std::to_string(sets.Count() + 1)});
    }
    ShowChoices(2, sets, now);
    ShowPictures(Detail::Wheel, Wheels);
}

void TutorialFirstClaimCarScreenController::ShowVinyls() {
    List<Choice> packs{{"", LocalizationManager::Get("style_no_vinyls")}};
    for (auto& pack : GetConstantIds("tutorial_vinyls_packs"))
        packs.push_back({pack, LocalizationManager::Get("vinyls_" + pack)});
    ShowChoices(3, packs, chosenPack);
    ShowPictures(Detail::Car, [](CarData& car, auto& pack) { VinylRules::Wear(car, PackOf(pack)); });
}

void TutorialFirstClaimCarScreenController::FitWheels(const std::string& set) {
    const List<std::string> fields = Fields(set);
    if (MaterialData* rim = FindMaterial(MaterialType::rim)) rim->Paints = {fields[1], fields[2]};
    CarLook::SetStance(*carData, fields[3]);
    CarLook::SizeRim(*carData, ParseFloatOr(fields[4], 0));
    CarLook::FitRim(*carData, fields[0]);
}

void TutorialFirstClaimCarScreenController::Apply(const std::string& id) {
    if (step == FirstClaimStep::BodyColors)
        CarLook::PaintBody(*carData, id, PaintType::Metallic);
    else if (step == FirstClaimStep::Wheels)
        FitWheels(id);
    else
        CarLook::WearVinyls(*carData, PackOf(chosenPack = id));
    TellCarChanged();
}

Task<> TutorialFirstClaimCarScreenController::OnClickRace() {
    if (std::exchange(isLeaving, true)) co_return;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::RIVALS_LOAD, true);
    KeepLook();
    CarPlaceController::Instance()->Clear();
    const Ptr<CarData> car = carData;
    RaceStarter::Start([car] { return RaceGenerators::GenerateRaceTutorial(car); },
                       SplashScreenType::RACE_CROWD_SERIES);
}

}  // namespace Game
