#include "game/frame/SettingsManager.h"

#include "engine/draw/Quality.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/Storage.h"

namespace Game {

FIELDS(SettingsManager, DebugLog)

static constexpr float Shares[] = {1, 0.7f, 0.5f};  // of the screen, by ScreenResolutionSize

void SettingsManager::OnCreated() {
    Singleton::OnCreated();
    auto [width, height] = Quality::ScreenSize();
    OriginalResolution = CurrentResolution = {width, height};
    SetDebugLog(DebugLog);
}

void SettingsManager::SetDebugLog(bool on) {
    DebugLog = on;
    Console::SetRecording(on);
}

void SettingsManager::OnEnabled() {
    Listen(EventManager::Instance(), ScreenResolutionChangedEvent::ID, &SettingsManager::OnResolution);
    Listen(EventManager::Instance(), ShaderDetailsChangedEvent::ID, &SettingsManager::OnShaderDetails);
    Listen(EventManager::Instance(), PostProcessingChangedEvent::ID, &SettingsManager::OnPostProcessing);
}

GraphicsPresset SettingsManager::GetOptimalGrapgicsPresset(Machine machine) {
    constexpr int SmallScreen = 1280;
    bool isStrong = machine.displayWidth > SmallScreen && machine.hasGpu;
    return GameSettingsConstants::STARTING_GRAPHICS_PRESSETS[isStrong ? 1 : 0];
}

GameSettings SettingsManager::FreshSettings() { return FreshSettings({Window::DisplayWidth(), Quality::HasGpu()}); }

GameSettings SettingsManager::FreshSettings(Machine machine) {
    GameSettings settings;
    settings.Language = Device::SystemLanguage();
    settings.ResolutionSize = GetOptimalScreenResolution();
    settings.FromGraphicsPresset(GetOptimalGrapgicsPresset(machine));
    if (!machine.hasGpu) settings.TargetFrameRate = 60;  // a computer, not a small phone that has to save power
    return settings;
}

List<SettingsManager::Resolution> SettingsManager::GetScreenResolutionsSizes() {
    List<Resolution> sizes;
    auto [width, height] = Instance()->OriginalResolution;
    for (float part : Shares)
        sizes.push_back(
            {static_cast<int>(static_cast<float>(width) * part), static_cast<int>(static_cast<float>(height) * part)});
    return sizes;
}

void SettingsManager::SetResolution(ScreenResolutionSize size) {
    Resolution target = GetScreenResolutionsSizes()[static_cast<size_t>(size)];
    if (target == CurrentResolution) return;
    Console::Log("<color=#dddddd>Changed resolution: <color=#4286f4><b>\"(" + std::to_string(target.width) + ", " +
                 std::to_string(target.height) + ")\"</b></color></color>");
    CurrentResolution = target;
    Quality::SetPictureShare(Shares[static_cast<size_t>(size)]);
}

void SettingsManager::SetShaderDetails(ShaderDetailsType details) {
    Console::Log("<color=#dddddd>Changed shader details: <color=#4286f4><b>\"" + EnumToText(details) +
                 "\"</b></color></color>");
    bool best = details == ShaderDetailsType::Best;
    if (!best && details != ShaderDetailsType::Simple) return;
    Shader::SetKeyword(SIMPLE_GRAPHICS_KEYWORD_STR, !best);
    Shader::SetKeyword(BEST_GRAPHICS_KEYWORD_STR, best);
}

void SettingsManager::SetPostProcessintActive(bool active) {
    Console::Log("<color=#dddddd>PostProcessing is <color=#4286f4><b>\"" +
                 std::string(active ? "Enabled" : "Disabled") + "\"</b></color></color>");
    Quality::SetGrading(active);
}

void SettingsManager::Apply(const GameSettings& settings, bool isRace) {
    LocalizationManager::Initialize(settings.Language);
    ApplyConditional(settings, isRace);
    Quality::SetFrameRate(settings.TargetFrameRate);
    Quality::SetGrading(settings.PostProcess);
    EventManager::DispatchEvent(SettingsChangedEvent());
}

void SettingsManager::ApplyAll(const GameSettings& settings) {
    Apply(settings, false);
    EventManager::DispatchEvent(ScreenResolutionChangedEvent(settings.ResolutionSize));
    EventManager::DispatchEvent(ShaderDetailsChangedEvent(settings.ShaderDetails));
    EventManager::DispatchEvent(PostProcessingChangedEvent(settings.PostProcess));
}

void SettingsManager::Change(const std::function<void(GameSettings&)>& change) {
    GameSettings& settings = *GlobalData::GameSettings;
    GameSettings before = settings;
    change(settings);
    Apply(settings, isInRace);
    GlobalData::SaveSettings();
    if (settings.ResolutionSize != before.ResolutionSize)
        EventManager::DispatchEvent(ScreenResolutionChangedEvent(settings.ResolutionSize));
    if (settings.ShaderDetails != before.ShaderDetails)
        EventManager::DispatchEvent(ShaderDetailsChangedEvent(settings.ShaderDetails));
    if (settings.PostProcess != before.PostProcess)
        EventManager::DispatchEvent(PostProcessingChangedEvent(settings.PostProcess));
}

void SettingsManager::ApplyConditional(const GameSettings& settings, bool isRace) {
    isInRace = isRace;
    Quality::SetAntialiasing(isRace ? settings.AntialiasingTrack : settings.AntialiasingMenu);
    Quality::SetFog(isRace ? settings.FogTrackEnabled : settings.FogMenuEnabled);
    Shader::SetKeyword("CAR_SHADOWS", settings.CarShadowMode == CarShadowSettingsMode::Best);
}

}  // namespace Game
