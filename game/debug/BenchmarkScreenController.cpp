#include "game/debug/BenchmarkScreenController.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/debug/BenchmarkCarPlaceController.h"
#include "game/debug/BenchmarkCounterController.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/AudioController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/MessageDialogController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(BenchmarkCarContext, Id)
HANDLERS(BenchmarkCarContext, OnDeleteClick)
FIELDS(BenchmarkScreenContext, CarItems, ParametersActive, IsBench, ScreenShare, ScreenResolution, GraphicsSettings,
       AntialiasingMenu, CarLights, CarShadow, ShaderDetails, Skidmarks, Smoke, PostProcessing, Water, FogMenu, Vinils,
       CarNumbers)
HANDLERS(BenchmarkScreenContext, SetVinils, SetCarNumbers)
FIELDS(BenchmarkScreenController, scenesDropdown, botsDropdown, sceneNames, bench)
HANDLERS(BenchmarkScreenController, OnResolutionToggleChanged, OnGraphicsToggleChanged, OnCarLightsModeBtnHandler,
         OnCarShadowModeBtnHandler, OnShaderDetailsBtnHandler, OnAntialiasingMenuBtnHandler, OnWaterBtnHandler,
         OnPostProcessingBtnHandler, OnFogMenuBtnHandler, OnSkidmarksBtnHandler, OnSmokeBtnHandler, AddBot,
         StartBenchmarkHandler, OnBench, OnMeasure, OnBack)

// Not those that players choose from: they shall stay comparable.
const std::map<GraphicsSettingsType, GraphicsPresset> BenchmarkScreenController::GRAPHICS_PRESSETS = {
    {GraphicsSettingsType::Low,
     {.ShaderDetails = ShaderDetailsType::Simple,
      .FogTrackEnabled = false,
      .SkidmarksEnabled = false,
      .SmokeEnabled = false,
      .PostProcess = false,
      .TargetFrameRate = GameSettings::TARGET_FRAMERATE_MIN}},
    {GraphicsSettingsType::Middle,
     {.AntialiasingMenu = 2,
      .FogTrackEnabled = false,
      .PostProcess = false,
      .TargetFrameRate = GameSettings::TARGET_FRAMERATE_MAX}},
    {GraphicsSettingsType::High,
     {.AntialiasingMenu = 2,
      .AntialiasingTrack = 2,
      .CarLightMode = CarLightSettingsMode::High,
      .CarShadowMode = CarShadowSettingsMode::Best,
      .TargetFrameRate = GameSettings::TARGET_FRAMERATE_MAX}},
};

void BenchmarkCarContext::OnDeleteClick() { screen->DeleteBot(*this); }

void BenchmarkScreenController::Initialize(const ScreenData& data) {
    context = ContextOf<BenchmarkScreenContext>(Object());
    settings->Language = Device::SystemLanguage();
    settings->ResolutionSize = GlobalData::GameSettings->ResolutionSize;
    settings->FromGraphicsPresset(GRAPHICS_PRESSETS.at(GraphicsSettingsType::High));
    for (auto& bot : GlobalData::Configurations->Bots)
        botsDropdown->Add(New<ValueOption<std::string>>(bot->id, bot->id));
    for (auto& scene : sceneNames) scenesDropdown->Add(New<ValueOption<std::string>>(scene, scene));
    Show();
    // The hub can't stay open below: it expects the scene that this screen replaces.
    auto* ui = UiController::Instance();
    if (auto* hub = ui->GetOpenedScreen<ScreenController>(ScreenType::Map)) ui->CloseScreen(*hub, false);
    ScreenController::Initialize(data);
}

// ------------------------------------------------------------------------------------------------------------- options

void BenchmarkScreenController::Show() {
    auto preset = std::ranges::find_if(GRAPHICS_PRESSETS,
                                       [&](auto& entry) { return entry.second == settings->ToGraphicsPresset(); });
    context->GraphicsSettings = preset == GRAPHICS_PRESSETS.end() ? GraphicsSettingsType::Custom : preset->first;
    context->ScreenResolution = settings->ResolutionSize;
    context->ScreenShare =
        std::vector<const char*>{"100%", "70%", "50%"}.at(static_cast<size_t>(settings->ResolutionSize));
    context->AntialiasingMenu = GraphicsOptions::AntialiasingMenu.text(*settings);
    context->CarLights = GraphicsOptions::CarLights.text(*settings);
    context->CarShadow = GraphicsOptions::CarShadow.text(*settings);
    context->ShaderDetails = GraphicsOptions::ShaderDetails.text(*settings);
    context->Skidmarks = GraphicsOptions::Skidmarks.text(*settings);
    context->Smoke = GraphicsOptions::Smoke.text(*settings);
    context->PostProcessing = GraphicsOptions::PostProcess.text(*settings);
    context->Water = GraphicsOptions::Water.text(*settings);
    context->FogMenu = GraphicsOptions::FogMenu.text(*settings);
}

void BenchmarkScreenController::OnResolutionToggleChanged(int index) {
    settings->ResolutionSize = static_cast<ScreenResolutionSize>(index);
    Show();
}
void BenchmarkScreenController::OnGraphicsToggleChanged(int index) {
    settings->FromGraphicsPresset(GRAPHICS_PRESSETS.at(static_cast<GraphicsSettingsType>(index)));
    Show();
}

void BenchmarkScreenController::AddBot() {
    if (context->CarItems.Count() >= std::ssize(BenchmarkCarPlaceController::CAR_TRANSFOMS))
        return MenuDialogs::Tell("benchmark_full");
    auto bot = New<BenchmarkCarContext>();
    bot->Id = botsDropdown->Value<std::string>();
    bot->screen = *this;
    context->CarItems.Add(bot);
}

void BenchmarkScreenController::DeleteBot(const BenchmarkCarContext& bot) {
    for (int i = 0; i < context->CarItems.Count(); ++i)
        if (context->CarItems[i].Get() == &bot) return context->CarItems.RemoveAt(i);
}

// --------------------------------------------------------------------------------------------------------------- a run

void BenchmarkScreenController::StartBenchmarkHandler() {
    if (context->ParametersActive) StartTask(StartBenchmark(scenesDropdown->Value<std::string>()));
}

static void TellSettings() {
    const GameSettings& live = *GlobalData::GameSettings;
    EventManager::DispatchEvent(PostProcessingChangedEvent(live.PostProcess));
    EventManager::DispatchEvent(ShaderDetailsChangedEvent(live.ShaderDetails));
    EventManager::DispatchEvent(ScreenResolutionChangedEvent(live.ResolutionSize));
}

static void Click() { AudioController::Instance()->StartPlay(true, "UI/3331", false, 1); }

Task<> BenchmarkScreenController::StartBenchmark(std::string scene) {
    context->ParametersActive = false;
    // Language, sound and input, which this screen doesn't choose, are those of a new player.
    prevGameSettings = std::exchange(GlobalData::GameSettings, settings);
    settings->TargetFrameRate = GameSettings::TARGET_FRAMERATE_MAX;
    // Whoever saves settings meanwhile shall not write these over his.
    settingsFile = std::exchange(GlobalSettings::PATH_SETTINGS, GlobalSettings::PATH_SETTINGS + ".benchmark");
    SettingsManager::Apply(*settings, false);

    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await UiController::UnloadScenes();  // it may be there: its counters begin at 0
    co_await UiController::LoadScene(scene);
    TellSettings();
    List<Ptr<CarData>> cars;
    for (auto& row : context->CarItems)
        cars.push_back(CarBuilding::ToCarData(*ConfigurationsExtensions::GetBot(row->Id)));
    Ref<BenchmarkCameraPathManager> path = Scenes::FindFirst<BenchmarkCameraPathManager>();
    path->SetTimeAndPause(0);
    BenchmarkCarPlaceController::Options options{context->Vinils, context->CarNumbers};
    BenchmarkCarPlaceController::Instance()->Init(cars, options);
    flight.emplace(EventManager::Instance(), BenchmarkCameraPathEvent::ID,
                   EventHandler(this, &BenchmarkScreenController::OnPhase));
    Click();
    co_await SplashScreenController::Instance()->Hide();
    path->PlayPath();
}

void BenchmarkScreenController::OnPhase(const BenchmarkCameraPathEvent& event) {
    if (event.Phase == CameraPathPhase::Stop) StartTask(EndBenchmark());
}

Task<> BenchmarkScreenController::EndBenchmark() {
    flight.reset();
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await Seconds(1);
    auto* counted = BenchmarkCounterController::Instance();
    results = Format("Car build time: {0}\nFixedupdate count: {1}\nUpdate count: {2}\n",
                     BenchmarkCarPlaceController::Instance()->CarsCreateTime, counted->fixedUpdatesCount,
                     counted->updatesCount);
    GiveSettingsBack();
    co_await UiController::UnloadScenes();
    TellSettings();
    context->ParametersActive = true;
    Click();
    co_await SplashScreenController::Instance()->Hide();
    UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(results);
}

void BenchmarkScreenController::GiveSettingsBack() {
    if (!prevGameSettings) return;
    GlobalData::GameSettings = std::exchange(prevGameSettings, nullptr);
    std::error_code ignored;  // most often there is none
    std::filesystem::remove(GlobalSettings::PATH_SETTINGS, ignored);
    GlobalSettings::PATH_SETTINGS = settingsFile;
    SettingsManager::Apply(*GlobalData::GameSettings, false);
}

void BenchmarkScreenController::OnDestroyed() {
    flight.reset();
    if (!prevGameSettings) return;
    GiveSettingsBack();
    TellSettings();
}

Task<> BenchmarkScreenController::OnBench() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await UiController::UnloadScenes();  // it may be there, with what was tried on it
    co_await UiController::LoadScene("Benchmark");
    context->IsBench = true;
    benchPage = Instantiate(bench, &Object());
    co_await SplashScreenController::Instance()->Hide();
}

void BenchmarkScreenController::OnMeasure() {
    if (benchPage) benchPage->Destroy();
    benchPage = nullptr;
    context->IsBench = false;
}

Task<> BenchmarkScreenController::OnBack() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
}

}  // namespace Game
