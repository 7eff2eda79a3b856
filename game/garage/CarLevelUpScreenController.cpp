#include "game/garage/CarLevelUpScreenController.h"

#include <algorithm>

#include "game/camera/OrbitCamera.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/CarDataExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarLevelUpContext, Name, ClassIcon, ClassColor, Stars, IsFinished)
FIELDS(CarLevelUpScreenController, colorNeutral, colorPositive, cogText, stars, cogPanel, star, blackPanel,
       starStartPosition, pauseCogAni, timeCogAni, pauseStarShowAni, timeStarShowAni, pauseStarHideAni, timeStarHideAni,
       pauseCogIncrAni, timeFontSize, timeCogIncrAni, maxAlpha, fontSize, cogPanelAnimationConfig,
       starShowAnimationConfig, starHideAnimationConfig)
HANDLERS(CarLevelUpScreenController, OnClickReturn)

static Task<> Celebrate(Ptr<CarData> car, Purse::NewLevel reached) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK, true);
    Ref<ScreenController> screen = UiController::Instance()->ShowScreen(ScreenType::CarLevelUp, car);
    co_await Until([&] { return !screen; });
    reached.Show();
}

void CarLevelUpScreenController::Open(const Ptr<CarData>& car, const Purse::NewLevel& reached) {
    UiController::Instance()->StartTask(Celebrate(car, reached));
}

void CarLevelUpScreenController::Initialize(const ScreenData& data) {
    context = ContextOf<CarLevelUpContext>(Object());
    carData = ScreenDataAs<Ptr<CarData>>(data);
    carDataOld = New<CarData>(*carData);
    carDataOld->Stars = std::max(1, carData->Stars - 1);
    CarDataExtensions::ClearCogCache(*carDataOld);
    StartTask(Display());
}

Task<> CarLevelUpScreenController::Display() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_CAR_LEVELUP);
    auto* place = CarPlaceLevelUpController::Instance();
    place->ReloadCar(carData);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    OrbitCamera::Current()->RotateToTypeId("car_level_up", false, true);

    const CarBadge badge(*carDataOld);
    context->Name = LocalizationManager::Get(carData->Model);
    context->ClassIcon = LoadPicture(badge.classIcon);
    context->ClassColor = badge.rarityColor;
    context->Stars = carDataOld->Stars;
    cogText->SetText(std::to_string(badge.cog));
    for (auto& hidden : {cogPanel, star, blackPanel}) hidden->SetAlpha(0);
    SetInit(true);
    co_await SplashScreenController::Instance()->Hide();
    co_await ShowStar();
    place->Car()->SetLights(true);
    co_await CountCog();
    context->IsFinished = true;
}

Task<> CarLevelUpScreenController::Animate(float pause, float duration, std::function<void(float)> show) {
    if (pause > 0) co_await Seconds(pause);
    co_await CoroutineUtils::DoWithUpdate(duration, std::move(show));
}

// First the panel with the rating, then the star, which finds its place there.
Task<> CarLevelUpScreenController::ShowStar() {
    using Config = LeagueCrateOpeningAnimationConfig;
    auto apply = [](CanvasGroup& group, const Config& config, float part) {
        group.Object().SetLocalScale(Vector3(config.sizeScaleCurve.Evaluate(part)));
        group.SetAlpha(config.alphaCurve.Evaluate(part));
    };
    std::function<void(float)> panel = [&](float part) {
        blackPanel->SetAlpha(maxAlpha * part);
        apply(*cogPanel, cogPanelAnimationConfig, part);
    };
    co_await Animate(pauseCogAni, timeCogAni, panel);
    star->Object().SetPosition(starStartPosition->Position());
    std::function<void(float)> coming = [&](float part) { apply(*star, starShowAnimationConfig, part); };
    co_await Animate(pauseStarShowAni, timeStarShowAni, coming);
    size_t index = static_cast<size_t>(carData->Stars - 1);
    const SceneObject& goal = index < stars.size() && stars[index] ? *stars[index] : cogPanel->Object();
    std::function<void(float)> flight = [&](float part) {
        blackPanel->SetAlpha(maxAlpha * (1 - part));
        apply(*star, starHideAnimationConfig, part);
        Vector3 aside(starHideAnimationConfig.deviationCurve.Evaluate(part) * Canvas::Of(Object())->PixelsPerUnit(), 0,
                      0);
        star->Object().SetPosition(Lerp(starStartPosition->Position(), goal.Position(), part) + aside);
    };
    co_await Animate(pauseStarHideAni, timeStarHideAni, flight);
    star->SetAlpha(0);
    context->Stars = carData->Stars;
}

Task<> CarLevelUpScreenController::CountCog() {
    constexpr float Rest = 0.1f;
    const int from = CarDataExtensions::GetCog(*carDataOld), to = CarDataExtensions::GetCog(*carData);
    const float small = cogText->size;
    co_await Seconds(pauseCogIncrAni);
    cogText->SetColour(colorPositive);
    std::function<void(float)> grow = [&](float part) { cogText->SetSize(Lerp(small, fontSize, part)); };
    co_await Animate(0, timeFontSize, grow);
    std::function<void(float)> count = [&](float part) {
        cogText->SetText(std::to_string(from + static_cast<int>(static_cast<float>(to - from) * part)));
    };
    co_await Animate(0, timeCogIncrAni, count);
    co_await Seconds(Rest);
    cogText->SetColour(colorNeutral);
}

Task<> CarLevelUpScreenController::OnClickReturn() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    Close();
}

}  // namespace Game
