#pragma once

#include <array>
#include <optional>

#include "engine/core/Type.h"

// What the player chose on this device. Kept in the file "settings", apart from the profile.
namespace Game {

enum class ScreenResolutionSize { DEFAULT, DEFAULT_70, DEFAULT_50 };  // 100, 70, 50 % of the screen
ENUM(ScreenResolutionSize)
enum class RealtimeReflectionMode { Static, Dynamic };
ENUM(RealtimeReflectionMode)
enum class ShaderDetailsType { Simple, Best };
ENUM(ShaderDetailsType)
enum class CarLightSettingsMode { Off, Low, High };
ENUM(CarLightSettingsMode)
enum class CarShadowSettingsMode { Simple, Best };
ENUM(CarShadowSettingsMode)
enum class CarInputMode {
    TouchFull,
    ButtonsFull2,
    TouchSteer_SwipeOneND,
    ButtonsFull,
    AccelSteer_SwipeOneND,
    AccelSteer_ButtonsND,
    JoystickSteer_SwipeOneND,
    JoystickSteer_ButtonsND
};
ENUM(CarInputMode)

// The part of the settings that decides about quality and speed.
struct GraphicsPresset {
    uint8_t AntialiasingMenu = 0;   // samples
    uint8_t AntialiasingTrack = 0;  // samples
    CarLightSettingsMode CarLightMode = CarLightSettingsMode::Low;
    CarShadowSettingsMode CarShadowMode = CarShadowSettingsMode::Simple;
    ShaderDetailsType ShaderDetails = ShaderDetailsType::Best;
    RealtimeReflectionMode ReflectionsMode = RealtimeReflectionMode::Static;
    bool FogMenuEnabled = true;
    bool FogTrackEnabled = true;
    bool ExhaustEnabled = true;
    bool SkidmarksEnabled = true;
    bool SmokeEnabled = true;
    bool PostProcess = true;
    bool Water = true;
    int TargetFrameRate = 30;
    bool operator==(const GraphicsPresset&) const = default;
    TYPE(GraphicsPresset)
};

struct GameSettings : GraphicsPresset {
    static constexpr int TARGET_FRAMERATE_MIN = 30;
    static constexpr int TARGET_FRAMERATE_MAX = 999;

    int Language = 10;  // English 10, Russian 30; others are shown in English
    bool MuteAudio = false;
    bool MuteSounds = false;
    bool Vibration = false;
    std::optional<bool> LastMobileAuthState;  // last sign-in: absent = never asked, false = declined
    ScreenResolutionSize ResolutionSize = ScreenResolutionSize::DEFAULT_70;
    CarInputMode InputMode = CarInputMode::TouchFull;
    float AccelerometerInputSensivity = 2.5f;
    float AccelerometerInputUNullZone = 0.05f;
    float JoystickInputSensivity = 1;

    void FromGraphicsPresset(const GraphicsPresset& presset) { static_cast<GraphicsPresset&>(*this) = presset; }
    GraphicsPresset ToGraphicsPresset() const { return *this; }
    TYPE(GameSettings)
    using TypeBase = GraphicsPresset;
};

namespace GameSettingsConstants {
extern const std::array<GraphicsPresset, 3> STARTING_GRAPHICS_PRESSETS;  // from fast to beautiful
}

}  // namespace Game
