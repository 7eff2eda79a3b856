#include "game/competition/ShowcaseLeaderboardController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TimeUtils.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/ForeignCar.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ShowcaseLeaderboardContext, CarName, DebugInfo, Cards)
FIELDS(ShowcaseLeaderboardController, player)
HANDLERS(ShowcaseLeaderboardController, OnClickPrevCar, OnClickNextCar, OnClickClose)

void ShowcaseLeaderboardController::Initialize(const ScreenData& given) {
    context = ContextOf<ShowcaseLeaderboardContext>(Object());
    data = ScreenDataAs<Ptr<ShowcaseLeaderboardData>>(given);
    if (data->dialog) data->dialog->Arrived.Add(this, &ShowcaseLeaderboardController::ApplyPlayerInfo);
    StartTask(Show());
}

Task<> ShowcaseLeaderboardController::Show() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_UNCLAIMED);
    ApplyPlayerInfo();
    auto* place = CarPlaceShowcaseController::Instance();
    Ptr<CarData> car =
        data->visualInfo && data->visualInfo->car_data ? ForeignCar(*data->visualInfo->car_data) : nullptr;
    if (car) {
        ApplyCarInfo(*car);
        place->ReloadCar(car);
        OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
        if (std::exchange(isFirst, false)) OrbitCamera::Current()->RotateToTypeId("showcase", false, true);
    } else {  // not the last one under another player's name
        context->CarName = "";
        context->Cards.Clear();
        place->CleanCarPlace();
    }
    SetInit(true);
    co_await SplashScreenController::Instance()->Hide();
}

void ShowcaseLeaderboardController::ApplyPlayerInfo() {
    if (!data->dialog) return;
    auto row = ContextOf<LeaderboardRowContext>(*player);
    data->dialog->FillEntry(*row, data->curIndex);
    row->CanLook = false;  // he is looking already
    if (data->isTime) row->ValueIcon = LoadPicture("i_time");
    if (!GlobalData::IsDebug) return;
    row->DebugUid = "";  // it stands below, with more
    bool isDated = data->visualInfo && data->visualInfo->created != DateTime();
    context->DebugInfo = data->dialog->GetDBUID(data->curIndex) + " " +
                         (isDated ? TimeUtils::ToDateString(data->visualInfo->created) : "NA");
}

void ShowcaseLeaderboardController::ApplyCarInfo(const CarData& car) {
    context->CarName = LocalizationManager::Get(car.Model);
    context->Cards.Clear();
    if (!data->showsCards) return;
    for (const std::string& id : car.UpgradeCards) {
        auto card = First(data->visualInfo->ucards, [&](auto& entry) { return entry.Id == id; });
        auto config = card ? DataModelUtils::GetConfig(*card) : nullptr;
        if (!config) continue;
        auto shown = New<CompetitionCardSlot>();
        shown->HasCard = true;
        shown->Type = LocalizationManager::Get(config->type);
        shown->Level = std::to_string(DataModelUtils::GetLevel(*card));
        shown->Rarity = RarityUtils::GetRaritySortingIndex(config->rarity);
        shown->Icon = ResourcesManager::Load<Sprite>("Sprites/{0}", config->imgObject);
        shown->Brand = ResourcesManager::Load<Sprite>("Sprites/{0}", config->imgBrand);
        context->Cards.Add(shown);
    }
}

void ShowcaseLeaderboardController::Step(int by) {
    int count = data->dialog ? data->dialog->GetDBTop100Count() : 0;
    if (count == 0 || !reading.Done()) return;
    reading = StartTask(Read((std::max(data->curIndex, by > 0 ? -1 : 0) + by + count) % count));
}

Task<> ShowcaseLeaderboardController::Read(int entry) {
    std::string player = data->dialog->GetDBUID(entry);
    auto info = co_await NetworkUtils::GetTopPlayerHeavyData<SeasonDefaultTopHeavyData>(data->board, player);
    data->curIndex = entry;
    data->visualInfo = info;
    co_await Show();
}

Task<> ShowcaseLeaderboardController::OnClickClose() {
    reading.Stop();  // the next player's car would take the cover away again
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::Map);
}

}  // namespace Game
