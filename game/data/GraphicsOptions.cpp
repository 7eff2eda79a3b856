#include "game/data/GraphicsOptions.h"

#include "game/Game.h"

namespace Game {

ENUM_VALUES(GraphicsSettingsType, Low, Middle, High, Custom)

namespace {

uint8_t NextSamples(uint8_t samples) { return samples == 0 ? 2 : 0; }
std::string SamplesText(uint8_t samples) { return std::to_string(samples); }

int NextFrameRate(int rate) {
    return rate == GameSettings::TARGET_FRAMERATE_MIN ? GameSettings::TARGET_FRAMERATE_MAX
                                                      : GameSettings::TARGET_FRAMERATE_MIN;
}
std::string FrameRateText(int rate) {
    return rate == GameSettings::TARGET_FRAMERATE_MAX ? "unrestricted" : std::to_string(rate);
}

template <class Enumeration>
Enumeration NextOf(Enumeration value) {
    int count = static_cast<int>(EnumNames<Enumeration>::List().size());
    return static_cast<Enumeration>((static_cast<int>(value) + 1) % count);
}

bool Opposite(bool value) { return !value; }
std::string OnOrOff(bool value) { return value ? "On" : "Off"; }
std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }

template <auto Field, auto NextValue, auto TextOf>
constexpr GraphicsOption OptionRow = {
    [](GraphicsPresset& settings) { settings.*Field = NextValue(settings.*Field); },
    [](const GraphicsPresset& settings) -> std::string { return TextOf(settings.*Field); },
};

template <auto Field, class Enumeration>
constexpr GraphicsOption EnumRow = OptionRow<Field, NextOf<Enumeration>, EnumToText<Enumeration>>;

}  // namespace

// Texts are keys of what the player reads.
namespace GraphicsOptions {
using Settings = GraphicsPresset;
const GraphicsOption AntialiasingMenu = OptionRow<&Settings::AntialiasingMenu, NextSamples, SamplesText>;
const GraphicsOption AntialiasingTrack = OptionRow<&Settings::AntialiasingTrack, NextSamples, SamplesText>;
const GraphicsOption CarLights = EnumRow<&Settings::CarLightMode, CarLightSettingsMode>;
const GraphicsOption CarShadow = EnumRow<&Settings::CarShadowMode, CarShadowSettingsMode>;
const GraphicsOption ShaderDetails = EnumRow<&Settings::ShaderDetails, ShaderDetailsType>;
const GraphicsOption Reflections = EnumRow<&Settings::ReflectionsMode, RealtimeReflectionMode>;
const GraphicsOption FrameRate = OptionRow<&Settings::TargetFrameRate, NextFrameRate, FrameRateText>;
const GraphicsOption FogMenu = OptionRow<&Settings::FogMenuEnabled, Opposite, TrueOrFalse>;
const GraphicsOption FogTrack = OptionRow<&Settings::FogTrackEnabled, Opposite, TrueOrFalse>;
const GraphicsOption Exhaust = OptionRow<&Settings::ExhaustEnabled, Opposite, OnOrOff>;
const GraphicsOption Skidmarks = OptionRow<&Settings::SkidmarksEnabled, Opposite, OnOrOff>;
const GraphicsOption Smoke = OptionRow<&Settings::SmokeEnabled, Opposite, OnOrOff>;
const GraphicsOption PostProcess = OptionRow<&Settings::PostProcess, Opposite, OnOrOff>;
const GraphicsOption Water = OptionRow<&Settings::Water, Opposite, OnOrOff>;
}  // namespace GraphicsOptions

}  // namespace Game
