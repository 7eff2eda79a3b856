#include "game/data/GameSettings.h"

namespace Game {

ENUM_VALUES(ScreenResolutionSize, DEFAULT, DEFAULT_70, DEFAULT_50)
ENUM_VALUES(RealtimeReflectionMode, Static, Dynamic)
ENUM_VALUES(ShaderDetailsType, Simple, Best)
ENUM_VALUES(CarLightSettingsMode, Off, Low, High)
ENUM_VALUES(CarShadowSettingsMode, Simple, Best)
ENUM_VALUES(CarInputMode, TouchFull, ButtonsFull2, TouchSteer_SwipeOneND, ButtonsFull, AccelSteer_SwipeOneND,
            AccelSteer_ButtonsND, JoystickSteer_SwipeOneND, JoystickSteer_ButtonsND)

FIELDS(GraphicsPresset, AntialiasingMenu, AntialiasingTrack, CarLightMode, CarShadowMode, ShaderDetails,
       ReflectionsMode, FogMenuEnabled, FogTrackEnabled, ExhaustEnabled, SkidmarksEnabled, SmokeEnabled, PostProcess,
       Water, TargetFrameRate)
FIELDS(GameSettings, Language, MuteAudio, MuteSounds, Vibration, LastMobileAuthState, ResolutionSize, InputMode,
       AccelerometerInputSensivity, AccelerometerInputUNullZone, JoystickInputSensivity)

const std::array<GraphicsPresset, 3> GameSettingsConstants::STARTING_GRAPHICS_PRESSETS = {{
    {.ShaderDetails = ShaderDetailsType::Simple, .Water = false, .TargetFrameRate = 30},
    {.Water = false, .TargetFrameRate = 999},
    {.AntialiasingMenu = 2, .Water = false, .TargetFrameRate = 999},
}};

}  // namespace Game
