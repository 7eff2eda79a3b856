#include "game/garage/TechInfoPanel.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Format.h"
#include "game/car/CarParams.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/MathUtils.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UpgradeRules.h"

namespace Game {

FIELDS(TechParameterContext, Name, Value, Change, Progress, Add, ColorValue, ColorProgress, IsComboActive,
       IsComboUnactive, IsCompared)
FIELDS(TechInfoPanelContext, CogMax, CarCogProgress, CarCogProgressAdd, ColorCogProgress, Parameters)
FIELDS(TechInfoPanel, cogPanel, plate, rows, colorTextDefault, colorProgressDefault, colorPositive, colorNegative)

namespace {

// Over all gears.
float Acceleration(const CarParams& car, bool withNitro) {
    float sum = 0;
    for (const Gear& gear : car.transmission->gears)
        sum += gear.MaxAcceleration + (withNitro ? gear.NitroAcceleration : 0);
    return sum * car.grip / static_cast<float>(car.transmission->NumOfGears());
}

struct Parameter {
    const char* id;  // its text, and the constant with the ends of its bar
    float (*value)(const CarParams& car);
    float unit = 1;     // of the shown figure
    float barUnit = 1;  // of the ends of the bar
    int digits = 2;
    List<const char*> combos = {};  // what raises it, as combos name it
    bool isLowerBetter = false;
};
const std::array<Parameter, 9>& Parameters() {
    static const std::array<Parameter, 9> all = {{
        {.id = "params_acceleration",
         .value = [](auto& car) { return Acceleration(car, false); },
         .combos = {"enginePower", "traction"}},
        {.id = "params_max_speed",
         .value = [](auto& car) { return car.speedMax; },
         .unit = 3.6f,
         .digits = 0,
         .combos = {"maxSpeed"}},
        {.id = "params_gearbox",
         .value = [](auto& car) { return car.gearboxTime; },
         .barUnit = 1000,
         .combos = {"gearbox"},
         .isLowerBetter = true},
        {.id = "params_grip", .value = [](auto& car) { return car.grip; }, .combos = {"traction"}},
        {.id = "params_control", .value = [](auto& car) { return car.control; }},
        {.id = "params_nitro_acceleration",
         .value = [](auto& car) { return Acceleration(car, true); },
         .combos = {"nitroPower", "traction"}},
        {.id = "params_nitro_generation", .value = [](auto& car) { return car.nitroRestoreSpeed; }},
        {.id = "params_nitro_time", .value = [](auto& car) { return car.nitroMaxTime; }, .barUnit = 1000},
        {.id = "params_collision", .value = [](auto& car) { return car.collision; }},
    }};
    return all;
}

std::string Text(float figure, int digits) { return Format("{0:F" + std::to_string(digits) + "}", figure); }
std::string Signed(float change, int digits) {
    return change == 0 ? "" : Format("{0:+F" + std::to_string(digits) + "}", change);
}

}  // namespace

void TechInfoPanel::OnCreated() {
    context = ContextOf<TechInfoPanelContext>(Object());
    for (size_t i = 0; i < Parameters().size(); ++i) context->Parameters.Add(New<TechParameterContext>());
}

void TechInfoPanel::OnFrame() {
    const float around = plate->Height() - rows->Viewport().Height();
    plate->SetSizeDelta({0, std::min(RectTransform::Of(Object()).Height(), around + rows->Content()->Height())});
}

void TechInfoPanel::UpdateContext(const std::string& model) {
    if (auto car = CarContextManager::Instance()->GetCarGlobal(model)) UpdateContext(*car->GetShownCar());
}

void TechInfoPanel::UpdateContext(const CarData& carData) { UpdateContext(carData, carData); }

Color TechInfoPanel::ColorOf(float change, const Color& otherwise) const {
    return change > 0 ? colorPositive : change < 0 ? colorNegative : otherwise;
}

void TechInfoPanel::UpdateContext(const CarData& carDataNew, const CarData& carDataOriginal) {
    cogPanel->UpdateContext(carDataNew, &carDataOriginal);
    int cog = CarDataExtensions::GetCog(carDataNew, true), old = CarDataExtensions::GetCog(carDataOriginal, true);
    int most = CarDataExtensions::GetCogMax(carDataNew), oldMost = CarDataExtensions::GetCogMax(carDataOriginal);
    auto share = [](int part, int whole) {
        return InverseLerp(0, static_cast<float>(whole), static_cast<float>(part));
    };
    context->CogMax = most;
    context->ColorCogProgress = ColorOf(static_cast<float>(cog - old), colorProgressDefault);
    context->CarCogProgress = std::max(share(cog, most), share(old, oldMost));
    context->CarCogProgressAdd = cog == old ? 0 : std::min(share(cog, most), share(old, oldMost));

    CarParams now(carDataNew), before(carDataOriginal);
    for (int i = 0; i < context->Parameters.Count(); ++i) {
        const Parameter& parameter = Parameters()[static_cast<size_t>(i)];
        TechParameterContext& row = *context->Parameters[i];
        List<float> ends = ConfigurationsExtensions::GetConstantArrayFloat(parameter.id);
        float value = parameter.value(now), oldValue = parameter.value(before);
        auto shown = [&](float of) { return MathUtils::Round(of * parameter.unit, parameter.digits); };
        auto bar = [&](float of) { return InverseLerp(ends[0], ends[1], of * parameter.barUnit); };
        // What the player can't see is no change.
        float change = MathUtils::Round(shown(value) - shown(oldValue), parameter.digits);
        float gain = parameter.isLowerBetter ? -change : change;
        row.Name = LocalizationManager::Get(parameter.id);
        row.IsCompared = &carDataNew != &carDataOriginal;
        row.Value = Text(shown(value), parameter.digits);
        row.Change = Signed(change, parameter.digits);
        row.ColorValue = ColorOf(gain, colorTextDefault);
        row.ColorProgress = ColorOf(gain, colorProgressDefault);
        row.Progress = std::max(bar(value), bar(oldValue));
        row.Add = change == 0 ? 0 : std::min(bar(value), bar(oldValue));
    }
    UpdateCombo(carDataNew);
}

void TechInfoPanel::UpdateCombo(const CarData& carData) {
    auto combo = UpgradeRules::GetCombo(carData);
    for (int i = 0; i < context->Parameters.Count(); ++i) {
        bool isRaised = combo && std::ranges::any_of(Parameters()[static_cast<size_t>(i)].combos, [&](auto* id) {
                            return std::ranges::count(combo->config->parameters, id) > 0;
                        });
        context->Parameters[i]->IsComboActive = isRaised && combo->IsActive();
        context->Parameters[i]->IsComboUnactive = isRaised && !combo->IsActive();
    }
}

}  // namespace Game
