#pragma once

#include <map>
#include <optional>

#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "game/camera/CameraPathManager.h"
#include "game/data/GraphicsOptions.h"
#include "game/ui/ScreenController.h"

namespace Game {

class BenchmarkScreenController;

class BenchmarkCarContext : public Context {  // a car of the next run
public:
    std::string Id;  // of its BotConfig
    Ref<BenchmarkScreenController> screen;
    void OnDeleteClick();
    TYPE_OF(BenchmarkCarContext, Context)
};

class BenchmarkScreenContext : public Context {
public:
    Collection<BenchmarkCarContext> CarItems;
    Property<bool> ParametersActive{true};  // no run is on
    Property<bool> IsBench;
    Property<ScreenResolutionSize> ScreenResolution;
    Property<std::string> ScreenShare;
    Property<GraphicsSettingsType> GraphicsSettings;
    Property<std::string> AntialiasingMenu, CarLights, CarShadow, ShaderDetails;
    Property<std::string> Skidmarks, Smoke, PostProcessing, Water, FogMenu;
    Property<bool> Vinils{true}, CarNumbers{true};
    void SetVinils(bool on) { Vinils = on; }
    void SetCarNumbers(bool on) { CarNumbers = on; }
    TYPE_OF(BenchmarkScreenContext, Context)
};

// Measures what graphics options cost on this device: builds cars and flies a camera around them. The player's own
// settings rest meanwhile and come back.
class BenchmarkScreenController : public ScreenController {
public:
    static const std::map<GraphicsSettingsType, GraphicsPresset> GRAPHICS_PRESSETS;
    Ref<DropDown> scenesDropdown, botsDropdown;
    Ptr<Template> bench;  // the other page: things to try by hand
    List<std::string> sceneNames = {"Benchmark"};

    void Initialize(const ScreenData& data) override;
    void OnResolutionToggleChanged(int index);
    void OnGraphicsToggleChanged(int index);
    void OnCarLightsModeBtnHandler() { Next(GraphicsOptions::CarLights); }
    void OnCarShadowModeBtnHandler() { Next(GraphicsOptions::CarShadow); }
    void OnShaderDetailsBtnHandler() { Next(GraphicsOptions::ShaderDetails); }
    void OnAntialiasingMenuBtnHandler() { Next(GraphicsOptions::AntialiasingMenu); }
    void OnWaterBtnHandler() { Next(GraphicsOptions::Water); }
    void OnPostProcessingBtnHandler() { Next(GraphicsOptions::PostProcess); }
    void OnFogMenuBtnHandler() { Next(GraphicsOptions::FogMenu); }
    void OnSkidmarksBtnHandler() { Next(GraphicsOptions::Skidmarks); }
    void OnSmokeBtnHandler() { Next(GraphicsOptions::Smoke); }
    void AddBot();
    void DeleteBot(const BenchmarkCarContext& bot);
    void StartBenchmarkHandler();
    Task<> OnBench();
    void OnMeasure();
    Task<> OnBack();

    void OnDestroyed() override;
    TYPE_OF(BenchmarkScreenController, ScreenController)

private:
    void Next(const GraphicsOption& option) {
        option.next(*settings);
        Show();
    }
    void Show();  // which preset it is, and each option
    Task<> StartBenchmark(std::string scene);
    Task<> EndBenchmark();
    void OnPhase(const BenchmarkCameraPathEvent& event);
    void GiveSettingsBack();

    Ptr<BenchmarkScreenContext> context;
    Ptr<GameSettings> settings = New<GameSettings>();
    Ptr<GameSettings> prevGameSettings;  // the player's, during a run
    std::string settingsFile;            // where they belong
    std::string results;
    Ref<SceneObject> benchPage;
    std::optional<Listening> flight;  // of the camera, during a run
};

}  // namespace Game
