#include "game/garage/TestdriveController.h"

#include "engine/core/Time.h"
#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceStarter.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/TestDrives.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(TestdrivePrizeItemContext, Image, WinNeeded, IsSelected, Prizes)
FIELDS(TestdriveContext, Car, Prizes, Progress, Timer, IsRegenerating, Tickets)
FIELDS(TestdriveController)
HANDLERS(TestdriveController, OnStartHandler, OnClickTickets, OnClickReturn)

void TestdriveController::Initialize(const ScreenData&) {
    context = ContextOf<TestdriveContext>(Object());
    StartTask(Show());
}

void TestdriveController::OnEnabled() {
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    if (isInited) StartTask(Show());
}
void TestdriveController::OnDisabled() { CancelInvoke(); }

Task<> TestdriveController::Show() {
    const double began = Time::Real();
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::TESTDRIVE);
    auto* place = TestDriveCarPlaceController::Instance();
    const std::string& model = TestDrives::Config()->car;
    Ptr<CarData> car = CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(model));
    car->Stars = TestDriveConfig::STARS;
    if (!place->Car() || place->Car()->carData->Model != model) place->ReloadCar(car);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    context->Car = CarInfoContext::Of(*car);
    FillPrizes();
    UpdateTimer();
    InvokeRepeating(&TestdriveController::UpdateTimer, 1, 1);
    SetInit(true);
    Console::Log("TestDrive Show(): " + ToText(Borrow(static_cast<float>(Time::Real() - began))));
    SplashScreenController::Instance()->Hide();
}

// The next ten steps, and the great prizes beyond.
void TestdriveController::FillPrizes() {
    constexpr int Seen = 10;
    const auto& steps = GlobalData::Configurations->TestDrive;
    int next = TestDrives::GetStep();
    context->Progress = next;
    context->Prizes.Clear();
    for (int i = next; i < steps.Count(); ++i) {
        if (i >= next + Seen && steps[i]->importantPrize.empty()) continue;
        auto item = New<TestdrivePrizeItemContext>();
        item->Image = LoadPicture(steps[i]->prizeImg);
        item->WinNeeded = steps[i]->nWin;
        item->IsSelected = i == next;
        for (auto& prize : ConfigurationsUtils::ParseResources(steps[i]->prize))
            item->Prizes.Add(New<ResourceContext>(prize));
        context->Prizes.Add(item);
    }
}

// The car's engine runs while the player can start.
void TestdriveController::UpdateTimer() {
    const ResourceItem& price = TestDrives::GetPrice();
    bool wasRegenerating = context->IsRegenerating;
    context->IsRegenerating = !TestDrives::CanStart();
    context->Tickets = Format("{0}/{1}", UserProfileExtensions::GetResource(User(), price.Id),
                              UserProfileExtensions::GetRechargableResourceMax(price.Id));
    TimeSpan left = std::max(TimeSpan(), TestDrives::GetTimeToTicket());
    const std::string text = LocalizationManager::Look("recharge_in");
    context->Timer = Format(text.empty() ? "Через: {0}" : text, TimeUtils::ToTimerString(left));
    const auto& car = TestDriveCarPlaceController::Instance()->Car();
    if (car && (!isInited || wasRegenerating != context->IsRegenerating)) car->SetEngine(!context->IsRegenerating);
}

void TestdriveController::OnStartHandler() {
    if (TestDrives::CanStart())
        RaceStarter::Start(TestDrives::MakeRace, SplashScreenType::RACE, TestDrives::TakeTicket);
    else
        OnClickTickets();
}

void TestdriveController::OnClickTickets() { UiController::Instance()->ShowDialog("Alerts/TestdriveTicketAlert"); }

Task<> TestdriveController::OnClickReturn() { return WayToHub::Open(); }

}  // namespace Game
