#include "game/competition/PvpRivalsDialogController.h"

#include "game/car/CarRenders.h"
#include "game/competition/CompetitionCarPrepareController.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/CarBadge.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(PvpRivalItemContext, Name, Level, Points, CarName, Cog, ClassIcon, RaceType, Rate, Avatar, CarImage, Flag,
       RateIcon, Stars, RarityColor)
HANDLERS(PvpRivalItemContext, OnClick)
FIELDS(PvpRivalsContext, Items, PvpPoints, Timer, Progress, IsPreloader)
FIELDS(PvpRivalsDialogController)
HANDLERS(PvpRivalsDialogController, OnClickRefresh)

// ------------------------------------------------------------------------------------------------------------- a rival

void PvpRivalItemContext::Initialize(const Ptr<PvpSlot>& of) {
    slot = of;
    if (!slot) return Console::Log("[PvpRivalItemController] PvpSlot == null");
    UpdatePlayer();
    UpdateCar();
    UpdateTypeAndRate();
}

void PvpRivalItemContext::UpdatePlayer() {
    Name = slot->name;
    Level = std::to_string(slot->level);
    Points = std::to_string(slot->pvp_points);
    Avatar = ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", slot->avatar);
    Flag = ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", slot->flag);
}

void PvpRivalItemContext::UpdateCar() {
    auto stock = slot->carData ? ConfigurationsExtensions::GetStockConfiguration(*slot->carData) : nullptr;
    if (!stock) return Console::Log("[PvpRivalItemController] CarData == null");
    const CarBadge badge(*stock, PvpUtils::CogOf(*slot));
    CarName = LocalizationManager::Get(stock->id);
    ClassIcon = LoadPicture(badge.classIcon);
    RarityColor = badge.rarityColor;
    Stars = slot->carData->Stars;
    Cog = std::to_string(badge.cog);
    CarImage = CarRenders::GetCarRenderNotCached(slot->carData);
}

void PvpRivalItemContext::UpdateTypeAndRate() {
    auto currency = ConfigurationsExtensions::GetConfiguration(slot->rate);
    RaceType = LocalizationManager::Get(RaceKinds::Of(*slot).title);
    Rate = std::to_string(slot->rate.Amount);
    if (currency) RateIcon = ResourcesManager::Load<Sprite>("Sprites/{0}", currency->imageType);
}

// ----------------------------------------------------------------------------------------------------------- the offer

void PvpRivalsDialogController::OnCreated() { context = ContextOf<PvpRivalsContext>(Object()); }

void PvpRivalsDialogController::OnEnabled() {
    CompetitionDialog::OnEnabled();
    Listen(EventManager::Instance(), EventTypeConstants::START_PVP, &PvpRivalsDialogController::OnStartPvp);
    isCarSelect = isStartRace = false;
    UpdatePvpPoints();
    showing = StartTask(Show());
    InvokeRepeating(&PvpRivalsDialogController::UpdateTimer, 1, 1);
}
void PvpRivalsDialogController::OnDisabled() { CancelInvoke(); }

void PvpRivalsDialogController::UpdatePvpPoints() {
    context->PvpPoints = std::to_string(Profile().GetResource(ResourceIdConstants::PVP_POINTS));
}

Task<> PvpRivalsDialogController::Show() {
    context->Items.Clear();
    context->IsPreloader = true;
    context->Progress = 0;
    context->Timer = "";
    co_await Until(
        [] { return !SplashScreenController::IsInstantiated() || !SplashScreenController::Instance()->IsActive(); });
    co_await NextFrame();
    if (!PvpUtils::CheckPvpSlots()) {
        co_await Seconds(1);  // they are looked for
        PvpUtils::MakeOffer();
    }
    List<Ptr<PvpSlot>> offer = Profile().PvpSlots;
    for (auto& slot : offer) {
        auto item = New<PvpRivalItemContext>();
        item->clicked = [this](const Ptr<PvpSlot>& chosen) {
            if (!isCarSelect && !isStartRace) StartTask(ShowCarSelect(chosen));
        };
        item->Initialize(slot);
        context->Items.Add(item);
        co_await NextFrame();
    }
    ShowTimeLeft();
    context->IsPreloader = false;
}

void PvpRivalsDialogController::Renew() {
    showing.Stop();
    showing = StartTask(Show());
}

void PvpRivalsDialogController::OnClickRefresh() {
    if (!showing.Done()) return;
    PvpUtils::DropOffer();
    Renew();
}

bool PvpRivalsDialogController::ShowTimeLeft() {
    double left = PvpUtils::LifeTime - (GameDateTime::UtcNow() - Profile().PvpLastUpdate).TotalSeconds();
    if (Profile().PvpSlots.Count() < 3 || left <= 0) return false;
    context->Timer = TimeUtils::ToTimerString(TimeSpan::FromSeconds(left));
    context->Progress = 1 - static_cast<float>(left) / PvpUtils::LifeTime;
    return true;
}

void PvpRivalsDialogController::UpdateTimer() {
    if (!showing.Done() || ShowTimeLeft() || isCarSelect || isStartRace) return;
    PvpUtils::DropOffer();
    Renew();
}

Task<> PvpRivalsDialogController::ShowCarSelect(Ptr<PvpSlot> slot) {
    if (!UserProfileExtensions::IsEnoughResources(User(), slot->rate)) {
        if (Dialogs.ShowShortfall) Dialogs.ShowShortfall(slot->rate.Id, slot->rate.Amount);
        co_return;
    }
    Ptr<CarData> car = UserProfileExtensions::GetCar(User(), slot->carData->Model);
    if (!car) car = UserProfileExtensions::GetActiveCar(User());
    auto prepare = UiController::Instance()->ShowDialog<CompetitionCarPrepareController>("PvPCarPrepare");
    prepare->Initialize(Competition::Of(slot), car);
    isCarSelect = true;
    co_await prepare->Wait();
    isCarSelect = false;
    UpdateTimer();  // the offer may be over by now
}

}  // namespace Game
