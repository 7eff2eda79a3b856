#pragma once

#include <functional>

#include "engine/core/Events.h"
#include "game/Game.h"
#include "game/data/GameSettings.h"
#include "game/frame/Singleton.h"

namespace Game {

class ScreenResolutionChangedEvent : public Event {
public:
    static constexpr const char* ID = "ScreenResolutionChanged";
    explicit ScreenResolutionChangedEvent(ScreenResolutionSize resolution) : Event(ID), Resolution(resolution) {}
    ScreenResolutionSize Resolution;
};
class ShaderDetailsChangedEvent : public Event {
public:
    static constexpr const char* ID = "ShaderDetailsChanged";
    explicit ShaderDetailsChangedEvent(ShaderDetailsType details) : Event(ID), ShaderDetails(details) {}
    ShaderDetailsType ShaderDetails;
};
class PostProcessingChangedEvent : public Event {
public:
    static constexpr const char* ID = "PostProcessingChanged";
    explicit PostProcessingChangedEvent(bool active) : Event(ID), Active(active) {}
    bool Active;
};
class SettingsChangedEvent : public Event {  // after every apply
public:
    static constexpr const char* ID = "SettingsChanged";
    SettingsChangedEvent() : Event(ID) {}
};

// Turns the player's settings into what the engine draws with. Holds the switch of the game's log.
class SettingsManager : public Singleton<SettingsManager> {
public:
    struct Resolution {
        int width = 0, height = 0;
        bool operator==(const Resolution&) const = default;
    };
    static constexpr const char* SIMPLE_GRAPHICS_KEYWORD_STR = "SIMPLE_GRAPHICS";
    static constexpr const char* BEST_GRAPHICS_KEYWORD_STR = "BEST_GRAPHICS";

    bool DebugLog = false;  // the game's log records
    void SetDebugLog(bool on);
    Resolution OriginalResolution;  // of the screen
    Resolution CurrentResolution;   // of the 3D picture

    static ScreenResolutionSize GetOptimalScreenResolution() { return ScreenResolutionSize::DEFAULT_70; }
    struct Machine {
        int displayWidth;  // pixels of the whole display, whatever size the window has
        bool hasGpu;
    };
    static GraphicsPresset GetOptimalGrapgicsPresset(Machine machine);
    static List<Resolution> GetScreenResolutionsSizes();  // by ScreenResolutionSize
    static GameSettings FreshSettings();                  // of a new install on this machine
    static GameSettings FreshSettings(Machine machine);

    void SetResolution(ScreenResolutionSize size);
    void SetShaderDetails(ShaderDetailsType details);
    void SetPostProcessintActive(bool active);

    // To the whole game: language, graphics, frame rate, sound. Raises "SettingsChanged".
    static void Apply(const GameSettings& settings, bool isRace);
    static void ApplyAll(const GameSettings& settings);  // at the start: also resolution, shader details, effects
    static void ApplyConditional(const GameSettings& settings, bool isRace);  // what differs between menu and race

    // What the player wants: it acts where he is, is written, and whoever shows it otherwise is told.
    static void Change(const std::function<void(GameSettings&)>& change);

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(SettingsManager, Component)

private:
    static inline bool isInRace = false;  // as ApplyConditional was told last
    void OnResolution(const ScreenResolutionChangedEvent& event) { SetResolution(event.Resolution); }
    void OnShaderDetails(const ShaderDetailsChangedEvent& event) { SetShaderDetails(event.ShaderDetails); }
    void OnPostProcessing(const PostProcessingChangedEvent& event) { SetPostProcessintActive(event.Active); }
};

}  // namespace Game
