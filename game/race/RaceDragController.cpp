#include "game/race/RaceDragController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/car/NitroCarModifier.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceResultController.h"

namespace Game {

FIELDS(RaceDragContext, TransmissionUpButton, TransmissionDownButton, IsTimeToShift, IsShiftTouched, ShiftText,
       GearIndex, Speed, IsPlace, Lane1Visible, Lane2Visible, Lane3Visible, Lane4Visible, ProgressL1, ProgressL2,
       ProgressL3, ProgressL4)
FIELDS(RaceDragController, tachometer, tachometerGreen, tachometerYellow, tachometerRed, content, nitroButton, laneCars)
HANDLERS(RaceDragController, OnChangeTransmissionPlusClick, OnChangeTransmissionMinusClick, OnActivateNitro)

void RaceDragController::OnCreated() {
    RaceHudController::OnCreated();
    drag = Cast<RaceDragContext>(context);
    nitroBar = FindInChildren<ProgressBar>(true);
    tachometer->player = player;
    for (auto& car : RaceController::Instance()->CarsList()) {
        const std::string& lane = car->controlComp->Trajectory->trajectoryInfo.id;  // "lane_1"
        size_t index = static_cast<size_t>(Clamp(lane.back() - '1', 0, 3));
        if (!lanes[index]) lanes[index] = car->controlComp;
        if (car->controlComp == Ref<CarControl>(player)) laneCars[index]->SetColour(RaceResultItem::colorPlayer);
    }
    drag->IsPlace = RaceController::Instance()->CarsList().Count() > 1;
    Property<bool>* visible[] = {&drag->Lane1Visible, &drag->Lane2Visible, &drag->Lane3Visible, &drag->Lane4Visible};
    for (int i = 0; i < 4; ++i) *visible[i] = static_cast<bool>(lanes[i]);
    player->NitroActivated = [this] { OnNitro(); };
    Listen(EventManager::Instance(), EventTypeConstants::START_LIGHTS_GO, &RaceDragController::OnStartLightsGoHandler);
}
void RaceDragController::OnDestroyed() {
    if (player) player->NitroActivated = nullptr;
}

void RaceDragController::OnStartLightsGoHandler() {
    shiftsBy = Input::Means();  // as he pressed GO
    drag->IsShiftTouched = shiftsBy == InputMeans::Fingers;
    context->IsUiVisisble = true;
    StartTask(Appear());
}
Task<> RaceDragController::Appear() {
    constexpr float Duration = 0.5f;
    std::function<void(float)> fade = [this](float share) { content->SetAlpha(share); };
    co_await CoroutineUtils::DoWithUpdate(Duration, fade);
}

void RaceDragController::OnFrame() {
    if (context->IsUiVisisble) {
        if (!GameTime::IsPaused()) ShiftByKeys();
        bool canShift = player->gearChangeTimeout <= 0;
        int gear = player->currentGearIndex, gears = player->carParams->transmission->NumOfGears();
        ShowZones();
        ShowProgress();
        ShowRanking();
        drag->Speed = RoundToInt(player->Speed());
        drag->GearIndex = gear + 1;
        drag->TransmissionUpButton = canShift && gear < gears - 1;
        drag->TransmissionDownButton = canShift && gear > 0;
        drag->IsTimeToShift = drag->TransmissionUpButton && tachometer->Angle() >= GreenZone(gear).min;
        constexpr const char* Texts[] = {"hud_shift_up", "hud_shift_up_key", "hud_shift_up_pad"};  // by means
        drag->ShiftText = LocalizationManager::Get(Texts[static_cast<size_t>(shiftsBy)]);
    }
    if (nitroBar) nitroBar->Fill(nitro->Percents());
    context->WinStatus = Clock(RaceController::Instance()->TrackTime());
    Property<float>* progress[] = {&drag->ProgressL1, &drag->ProgressL2, &drag->ProgressL3, &drag->ProgressL4};
    for (int i = 0; i < 4; ++i)
        if (lanes[i]) *progress[i] = ProgressOf(*lanes[i]);
    ShowChampionshipTime();
}

// A good moment to shift is green, a little too early or late yellow, too late red. Higher gears are narrower.
Range RaceDragController::GreenZone(int gear) {
    return {static_cast<float>(215 + 2 * gear), static_cast<float>(240 + gear)};
}
void RaceDragController::ShowZones() {
    float gear = static_cast<float>(player->currentGearIndex);
    Range green = GreenZone(player->currentGearIndex);
    auto show = [](Image& zone, float from, float to) {
        zone.Object().SetLocalEuler({0, 0, -from});
        zone.SetFill((to - from) / 360);
    };
    show(*tachometerGreen, green.min, green.max);
    show(*tachometerYellow, 205 + 2 * gear, 250);
    show(*tachometerRed, 250, 275);
}

void RaceDragController::ShowRanking() {
    List<Ptr<Car>> cars = RaceController::Instance()->CarsList();
    std::ranges::stable_sort(cars, std::greater(), [](auto& car) { return car->controlComp->trackProgressTime; });
    size_t place = 0;
    while (cars[place]->controlComp != Ref<CarControl>(player)) ++place;
    const CarControl* other = cars.Count() < 2 ? nullptr : cars[place == 0 ? 1 : 0]->controlComp.Get();
    ShowPlace(static_cast<int>(place) + 1, other);
    if (!other) context->PlayerDiff = std::string("0");
}

void RaceDragController::OnChangeTransmissionPlusClick() { player->ApplyTransmission(player->currentGearIndex + 1); }
void RaceDragController::OnChangeTransmissionMinusClick() { player->ApplyTransmission(player->currentGearIndex - 1); }

// Nobody drifts here, so the keys for it are free. Enter presses the button that shifts up.
void RaceDragController::ShiftByKeys() {
    if (Keys::WentDown(Key::PadRightShoulder)) OnChangeTransmissionPlusClick();
    if (Keys::WentDown(Key::PadLeftShoulder) || Keys::WentDown(Key::Down)) OnChangeTransmissionMinusClick();
}

void RaceDragController::OnActivateNitro() { StartTask(Nitro()); }

// By the button every gear pulls harder, but the car gets no faster than it is by itself.
Task<> RaceDragController::Nitro() {
    nitro->Start();
    OnNitro();
    EventManager::DispatchEvent(EventTypeConstants::NITRO_ACTIVATE_ATTEMPT);
    while (nitro->Enabled()) {
        player->totalNitroLenght += Time::FixedStep() * player->Speed();
        player->totalNitroSeconds += Time::FixedStep();
        co_await NextFixedStep();
    }
}

// By the button, a key or a swipe: once.
void RaceDragController::OnNitro() {
    nitro->SetRestoreSpeedMax(0);
    nitroButton->SetInteractable(false);
}

}  // namespace Game
