#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/MenuCamera.h"
#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/car/CarRenders.h"
#include "game/car/MapMenuCarPlaceController.h"
#include "game/car/PrerenderCarPlaceController.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/HashMD5.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/garage/ClaimPlaceController.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/hub/HubTour.h"
#include "game/hub/LeaguesInfoDialogController.h"
#include "game/presentation/KeptPictures.h"
#include "game/presentation/ScreenOverlay2.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/Challenges.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/GameRun.h"
#include "tests/support/Heard.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

struct Claims : Living {
    std::vector<std::string> models;
    Claims() { EventManager::AddEventListener(ClaimCarEvent::ID, {this, &Claims::Note}); }
    ~Claims() override { EventManager::RemoveEventListener(ClaimCarEvent::ID, {this, &Claims::Note}); }
    void Note(const ClaimCarEvent& event) { models.push_back(event.CarData->Model); }
};

void GoToHub() { ASSERT_TRUE(GameRun::ToHub()); }

SceneObject& Place() { return MapMenuCarPlaceController::Instance()->Object(); }
float TurnedSince(float& angle) {
    float now = OrbitCamera::Current()->Yaw(), by = DeltaAngle(angle, now);
    angle = now;
    return by;
}

}  // namespace

TEST(Hub, ANewPlayerClaimsHisFirstCarAndKeepsIt) {
    std::string model;
    {
        GameRun run;
        Claims claims;
        GoToHub();
        auto& user = User();
        ASSERT_EQ(user.Cars.Count(), 1);
        model = user.Cars[0]->Model;
        EXPECT_EQ(claims.models, std::vector{model});
        EXPECT_EQ(user.UserProfileData->ActiveCarModel, model);
        EXPECT_TRUE(user.Cars[0]->IsActive);
        EXPECT_EQ(MapMenuCarPlaceController::Instance()->CurrentCar()->carData, user.Cars[0]);
        Loop::Quit();  // saves
        GameRun::Wait(0.2f);
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(MapMenuCarPlaceController::Instance()->CurrentCar()->carData->Model, model);
}

TEST(Hub, ACrateIsShownToItsEndWhenTheGameComesBack) {
    GameRun run;
    GoToHub();
    Profile().Resources[GlobalData::Configurations->Cars[1]->blueprintId] = 1;  // enough for the car
    Goods(CratesUtils::GetLeagueCrate("silver")).Give();
    auto* hub = UiController::Instance()->GetCurrentScreen();
    for (bool on : {false, true}) hub->SetEnabled(on);  // as while a server is asked for its rules
    GameRun::Wait(2);
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
    Player::Find("LeagueCrateOpeningDialog").Destroy();
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
}

TEST(Hub, AClaimedCarThatIsShownOnceMoreDrivesInOnce) {
    GameRun run;
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    auto* place = ClaimPlaceController::Instance();
    auto left = [&] { return Distance(place->Car()->sceneObject->LocalPosition(), place->end); };
    const float whole = left();
    ASSERT_TRUE(GameRun::Until([&] { return left() < whole / 2; }));
    Player::Press(Key::Backspace);
    float before = whole;
    auto isThere = [&] {
        EXPECT_LE(left(), before);
        before = left();
        return before == 0;
    };
    ASSERT_TRUE(GameRun::Until([&] { return left() == whole; }, 1));
    EXPECT_TRUE(GameRun::Until(isThere, 20));
}

TEST(Hub, AClaimedCarIsLeftByAFingerAndByAnyKeyWithAClick) {
    for (Key key : {Key::None, Key::Return, Key::A}) {
        GameRun run;
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("CarClaim/Leave"); }));
        GameRun::Wait(1);
        if (key == Key::None)
            Player::Down("CarClaim/Leave");
        else {
            for (auto kind : {InputEvent::Kind::Hide, InputEvent::Kind::Show}) Input::Inject({.kind = kind});
            Player::Press(key);  // only woke up the device
            EXPECT_FALSE(IsHeard("UI/2774")) << static_cast<int>(key);
            GameRun::Wait(1);
            Player::Press(key);
        }
        EXPECT_TRUE(IsHeard("UI/2774")) << static_cast<int>(key);
        Player::Up();
        EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::TutorialFirstClaimCar); }));
    }
}

TEST(Hub, AClaimedCarHasTheWholeStageOnceItsFactsHaveGone) {
    GameRun run;
    auto middle = [] { return Scenes::FindFirst<StageView>()->free->ScreenRect().Centre().x / Window::Width(); };
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Offer/Facts"); }));
    EXPECT_GT(middle(), 0.6f) << "beside them";
    ASSERT_TRUE(GameRun::Until([] { return !Player::Sees("Offer/Facts"); }));
    EXPECT_NEAR(middle(), 0.5f, 0.01f);
}

TEST(Hub, BlueprintsBecomeTheNextCar) {
    GameRun run;
    GoToHub();
    auto& user = User();
    auto* ui = UiController::Instance();
    ui->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog")->Initialize();
    for (const char* window : {"EventLuckyChipsInfo", "CrateMissions", "Market", "UserProfile"}) ui->ShowDialog(window);
    UserProfileExtensions::AddResource(user, "blueprint_f_m", 3);
    auto asked = ui->StartTask(CarUtils::CheckForClaimCars());
    ASSERT_TRUE(GameRun::Claim());
    ASSERT_EQ(user.Cars.Count(), 2);
    ASSERT_TRUE(GameRun::IsOn(ScreenType::CarUpgradeCards)) << "where it can be made better";
    EXPECT_EQ(CarPlaceShowOnlyController::Instance()->Car()->carData, user.Cars[1]);
    EXPECT_EQ(UserProfileExtensions::GetResource(user, "blueprint_f_m"), 2) << "one is the price";
    EXPECT_FALSE(CarUtils::CanClaimCars());

    Player::Press("CarUpgradeCards/Home");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(0.1f);
    EXPECT_FALSE(ui->FindInChildren<DialogController>()) << "nothing lies over the hub that has paid blueprints";
    UpgradeRules::Choose(user.Cars[0]->Model);  // as a quest does
    auto isShown = [&] { return MapMenuCarPlaceController::Instance()->CurrentCar()->carData == user.Cars[0]; };
    EXPECT_TRUE(GameRun::Until(isShown)) << "whoever presses Race sees the car that will drive";
    UiController::Instance()->GetCurrentScreen()->Renew(std::string("norvane_lark"));  // one to win
    ASSERT_TRUE(GameRun::Until([&] { return !isShown(); }));
    UpgradeRules::Choose(user.Cars[0]->Model);
    EXPECT_TRUE(GameRun::Until(isShown)) << "though it was chosen already";
}

TEST(Hub, ACrateBelongsToThePlayerAsSoonAsItIsOpened) {
    int cards = 0;
    {
        GameRun run;
        GoToHub();
        auto& profile = Profile();
        auto slot = New<CrateSlotData>();
        slot->Id = "crate_tutorial";
        profile.CrateSlots.push_back(slot);
        EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
        for (int height : {576, 960, 720}) {
            Window::Resize(1280, height);
            GameRun::Wait(0.5f);
            Looks::Save("crates/map-" + std::to_string(height));
        }
        Player::Press("Place0");
        Player::Press("LeagueCrateInfo/Start");
        GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(10));
        GameRun::Wait(1.2f);
        Player::Press("Place0");
        cards = profile.CarUpgradeCards.Count();
        EXPECT_GT(cards, 0);
        Loop::Quit();  // in the middle of the show
        GameRun::Wait(0.2f);
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    auto& profile = Profile();
    EXPECT_EQ(profile.CarUpgradeCards.Count(), cards);
    EXPECT_TRUE(profile.CrateSlots.empty());
}

TEST(Hub, TheCameraGoesRoundTheCarWithTheFingerAndRunsOut) {
    GameRun run;
    GoToHub();
    float angle = OrbitCamera::Current()->Yaw();
    Player::Drag("Map/Stage", {100, 0});
    EXPECT_GT(TurnedSince(angle), 15) << "the near side follows the finger to the right";
    GameRun::Wait(0.2f);
    EXPECT_GT(TurnedSince(angle), 5) << "it goes on when it is let go";
    GameRun::Wait(3);
    TurnedSince(angle);
    GameRun::Wait(1);
    EXPECT_NEAR(TurnedSince(angle), 0, 3) << "it only drifts a little";

    Player::Drag("Map/Stage", {-100, 0});
    Player::Down("Map/Stage");
    GameRun::Wait(1.5f);
    TurnedSince(angle);
    GameRun::Wait(0.5f);
    EXPECT_NEAR(TurnedSince(angle), 0, 0.1f) << "a finger holds it";
    Player::Up();
}

TEST(Hub, TwoFingersOnTheCarZoomItAndTheNextCarIsSeenFromItsOwnHeight) {
    GameRun run;
    GoToHub();
    SceneObject& eye = OrbitCamera::Current()->Object();
    auto distance = [&] {
        return Distance(eye.Position(), MapMenuCarPlaceController::Instance()->CurrentCar()->sceneObject->Position());
    };
    auto spread = [] {
        auto touch = [](InputEvent::Kind kind, int finger, float x) {
            Input::Inject({.kind = kind, .finger = finger, .position = {x, 400}});
            Loop::Advance(0.02f);
        };
        for (int finger : {1, 2}) touch(InputEvent::Kind::FingerDown, finger, 580 + 40 * finger);
        touch(InputEvent::Kind::FingerMove, 2, 760);
        for (int finger : {1, 2}) touch(InputEvent::Kind::FingerUp, finger, 480 + 140 * finger);
        GameRun::Wait(1);
    };
    GameRun::Wait(1);
    const float before = distance();
    Player::Press("Map/AllCards");
    spread();
    EXPECT_NEAR(distance(), before, 0.1f) << "they were on a dialog";
    Player::Press(Key::Escape);
    GameRun::Wait(0.5f);
    spread();
    EXPECT_LT(distance(), before - 0.5f);

    // Who changes hands hasn't tapped the car, nor has a finger that the system takes away, nor the right mouse button.
    using enum InputEvent::Kind;
    for (auto [kind, finger] : {std::pair{FingerDown, 1},
                                {FingerDown, 2},
                                {FingerUp, 1},
                                {FingerUp, 2},
                                {FingerDown, 1},
                                {FingerCancel, 1},
                                {MouseDown, 1},
                                {MouseUp, 1}}) {
        Input::Inject(
            {.kind = kind, .finger = finger, .position = {600 + 40 * finger, 400}, .button = PointerButton::Right});
        Loop::Advance(0.02f);
    }
    GameRun::Wait(1);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map));

    const float level = eye.EulerAngles().x;
    Player::Drag("Map/Stage", {0, -100});
    GameRun::Wait(1);
    EXPECT_GT(eye.EulerAngles().x, level + 8) << "from above";
    Player::Press("NextCar");
    EXPECT_NEAR(eye.EulerAngles().x, level, 3);
}

TEST(Hub, AFlightRoundTheCarLastsUntilTheStageIsTouched) {
    GameRun run;
    GoToHub();
    auto& view = *MenuCamera::Instance();
    const auto& flight = *Scenes::FindFirst<MainMenuCameraPathManager>();
    view.sequenceDelay = 0.5f;
    auto cutsTo = [&](bool isFlight) {
        for (int i = 0; i < 100 && view.isSequence != isFlight; ++i) Loop::Advance(0.02f);
        EXPECT_EQ(view.Object().Get<ScreenOverlay2>().intensity, 1) << "nobody sees the cut";
        return view.isSequence == isFlight && flight.IsPlaying == isFlight;
    };
    ASSERT_TRUE(cutsTo(true));
    GameRun::Wait(flight.Duration() + 1);
    Player::Press("Map/AllCards");
    Player::Press(Key::Escape);
    EXPECT_TRUE(view.isSequence && flight.IsPlaying) << "buttons leave it alone";
    Player::Press("NextCar");
    EXPECT_TRUE(cutsTo(false)) << "another car is shown";

    ASSERT_TRUE(cutsTo(true));
    view.AllowSequenceSwitch(false);
    EXPECT_TRUE(cutsTo(false));
    GameRun::Wait(2 * view.sequenceDelay + 1);
    EXPECT_FALSE(view.IsFlying());
    view.AllowSequenceSwitch(true);

    ASSERT_TRUE(cutsTo(true));
    GameRun::Wait(0.3f);
    Player::Down("Map/Stage");
    Player::Up();
    EXPECT_TRUE(cutsTo(false));
    GameRun::Wait(0.3f);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map)) << "this touch opens nothing";
    for (auto [width, height] : {std::pair(1280, 720), std::pair(960, 1080)}) {
        Window::Resize(width, height);
        GameRun::Wait(0.1f);
        Player::Down(Player::PlaceOf("Start/Race") + Vector2(0, 60));
        Player::Up();
        GameRun::Wait(0.3f);
        EXPECT_TRUE(GameRun::IsOn(ScreenType::Map)) << "he has missed a button at a height of " << height;
    }
    Window::Resize(1000, 750);
    Player::Down(Vector2(764, 307));
    Player::Up();
    GameRun::Wait(0.3f);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map)) << "the result of a race had its \"Next\" there";
    Window::Resize(1280, 720);
    Player::Press("Map/Stage");
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Showcase); })) << "the next one does";
}

// Phones are low, tablets high; the panels are as large on all of them.
TEST(Hub, TheFlightKeepsTheShortestAndTheLongestCarBetweenThePanels) {
    GameRun run;
    GoToHub();
    auto& flight = *Scenes::FindFirst<MainMenuCameraPathManager>();
    const auto& eye = MenuCamera::Instance()->Object().Get<Camera>();
    const auto& space = *Scenes::FindFirst<StageView>()->free;
    auto* place = MapMenuCarPlaceController::Instance();
    for (int width : {1280, 1600, 960})
        for (const char* model : {"tamarin_pip", "ketterick_drover"}) {
            SCOPED_TRACE(std::to_string(width) + " " + model);
            Window::Resize(width, 720);
            place->SpawnCar(CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(model)));
            const SceneObject& car = *place->CurrentCar()->sceneObject;
            const Vector3 size = place->CurrentCar()->Size();
            MenuCamera::Instance()->SetTarget(*place->CurrentCar()->sceneObject, size);
            GameRun::Wait(1);
            const Rect panels = space.ScreenRect();
            for (float time = 0; time < flight.Duration(); ++time) {
                flight.SetTimeAndPause(time);
                for (int corner = 0; corner < 8; ++corner) {
                    Vector3 point(corner & 1 ? 0.5f : -0.5f, corner & 2 ? 1 : 0, corner & 4 ? 0.5f : -0.5f);
                    EXPECT_TRUE(panels.Contains(eye.ToScreen(car.ToWorld(point * size)))) << time << " s";
                }
            }
        }
    Window::Resize(1280, 720);
}

TEST(Hub, TheBackKeyAsksBeforeTheGameEnds) {
    GameRun run;
    GoToHub();
    Player::Press(Key::Escape);
    EXPECT_TRUE(Player::Sees("ExitDialog"));
    EXPECT_FALSE(Loop::Quitting());
}

TEST(Hub, LeafingThroughTheCarsKeepsTheOwnOneForRaces) {
    GameRun run;
    GoToHub();
    std::string own = Profile().ActiveCarModel;
    auto shown = [] { return MapMenuCarPlaceController::Instance()->CurrentCar()->carData->Model; };
    Player::Press("NextCar");
    EXPECT_NE(shown(), own);
    EXPECT_EQ(Place().ChildCount(), 1) << "one car at a time";
    EXPECT_EQ(Profile().ActiveCarModel, own);
    Player::Press("PrevCar");
    EXPECT_EQ(shown(), own);
    Player::Press("PrevCar");
    EXPECT_NE(shown(), own) << "from the first to the last";
    EXPECT_TRUE(Player::Reads("From Masters League"));
}

TEST(Hub, CarsHavePicturesThatOutliveTheRun) {
    GameRun run;
    GoToHub();
    EXPECT_FALSE(CarRenders::IsCarImagesAvailable());
    Ptr<CarData> car = User().Cars[0];
    Ptr<Texture> picture = CarRenders::GetCarRender(car);
    ASSERT_EQ(picture->Width(), 256);
    EXPECT_EQ(picture->GetPixel(2, 250).a, 0) << "nothing but the car";
    Color paint = picture->GetPixel(158, 126);
    EXPECT_EQ(paint.a, 1);
    EXPECT_GT(paint.r, paint.b + 0.2f) << "the first car is yellow";
    auto* studio = PrerenderCarPlaceController::Instance();
    Ptr<Texture> side = studio->CreateCarRenderSide(car, TextureResolution::_128);
    ASSERT_EQ(side->Width(), 128);
    EXPECT_EQ(side->GetPixel(64, 110).a, 0);
    EXPECT_GT(side->GetPixel(64, 64).r, side->GetPixel(64, 64).b + 0.2f) << "its door, right from the side";
    Ptr<Texture> wheel = studio->CreateWheelRender(car, TextureResolution::_128);
    for (auto [x, y] : {std::pair{64, 8}, {64, 119}, {8, 64}, {119, 64}})
        EXPECT_EQ(wheel->GetPixel(x, y).a, 1) << x << " " << y << ": its tyre";
    EXPECT_EQ(wheel->GetPixel(10, 117).a, 0) << "and nothing of the car";
    EXPECT_EQ(Place().ChildCount(), 1) << "the one on the stage is still there";

    EXPECT_EQ(CarRenders::GetCarRender(car), picture) << "made once";
    CacheManager::Clear();  // as after a restart
    EXPECT_TRUE(CarRenders::IsCarImagesAvailable());
    EXPECT_EQ(CarRenders::GetCarRender(car)->GetPixel(158, 126), paint) << "read from its file";
    CacheManager::Clear();
    std::string file = GlobalSettings::PATH_CACHE_VISUAL;
    for (auto& entry : std::filesystem::directory_iterator(file)) std::ofstream(entry.path()) << "no picture";
    EXPECT_EQ(CarRenders::GetCarRender(car)->GetPixel(158, 126), paint) << "a broken file is made anew";
    CacheManager::Clear();
    std::string name = Config::CAR_RENDER_PREFIX + HashMD5::Md5Sum(Config::CAR_RENDER_PREFIX + car->Id);
    KeptPictures::Keep(name, CarDataExtensions::GetVisualsMD5Hash(*car), *CarRenders::GetCarRender(nullptr));
    EXPECT_EQ(CarRenders::GetCarRender(car)->GetPixel(158, 126), paint) << "not what an earlier version had kept";
    int kept = 0;
    for (auto& entry : std::filesystem::directory_iterator(file))
        kept += entry.path().filename().string().starts_with(name);
    EXPECT_EQ(kept, 1) << "or each change of paint would leave one behind";
    EXPECT_EQ(CarRenders::GetCarRender(nullptr)->Width(), 4);
}

TEST(Hub, TheTourEndsInARaceThoughNoCrateAndNoCarWaits) {
    GameRun run;
    GoToHub();
    auto& profile = Profile();
    profile.TutorialProgress = TutorialStage::COMPLETED;
    Player::Press("ProfileAndLeaguePanel/Settings");
    GameRun::Wait(0.5f);
    Player::Press("UserProfile/Tour");
    GameRun::Wait(0.3f);
    EXPECT_FALSE(Player::Sees("UserProfile")) << "it would hide what the tour shows";
    for (const char* step : {"MapTutorial/Market", "MapTutorial/Cars"}) {
        std::string next = step + std::string("/Plate/On");
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(next); }, 5)) << next;
        GameRun::Wait(0.6f);
        Looks::Save("tour/" + std::string(step == std::string("MapTutorial/Cars") ? "cars" : "market"));
        Player::Press(next);
    }
    GameRun::Wait(1.5f);
    EXPECT_FALSE(Player::Sees("MapTutorial2")) << "he looks at the cars as long as he likes";
    HubTour::PlayAll();  // he asks for it once more
    for (const char* step : {"MapTutorial/Market/Plate/On", "MapTutorial/Cars/Plate/On"}) {
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(step); }, 5)) << step;
        GameRun::Wait(0.6f);
        Player::Press(step);
    }
    GameRun::Wait(1);
    Player::Press("CarList/Close");
    User().Cars.push_back(CarUtils::GenerateCar("tamarin_pip"));
    UpgradeRules::Choose(User().Cars.back()->Model);
    UiController::Instance()->GetCurrentScreen()->Renew(std::string("norvane_lark"));
    int steps = 0;
    while (GameRun::Until([] { return Player::Sees("MapTutorial2/Plate/On"); }, 3) && ++steps < 9) {
        GameRun::Wait(0.6f);
        Looks::Save("tour/second-" + std::to_string(steps));
        EXPECT_EQ(Player::Sees("Map/Styling"), steps > 1) << "the one to win that he looked at is gone";
        EXPECT_EQ(MapMenuCarPlaceController::Instance()->CurrentCar()->carData == User().Cars.front(), steps > 1);
        EXPECT_EQ(profile.ActiveCarModel, "tamarin_pip") << "he may close the game here, and the race counts";
        Player::Press("MapTutorial2/Plate/On");
        GameRun::Wait(0.4f);
    }
    EXPECT_EQ(steps, 3);
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    EXPECT_EQ(profile.TutorialProgress, TutorialStage::COMPLETED);

    UiController::Instance()->StartTask([]() -> Task<> {
        co_await NextFrame();
        UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
    });
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_FALSE(GameRun::Until([] { return Player::Sees("MapTutorial2"); }, 2)) << "once, though he asked twice";
}

// The profile opens from the strip above the garage as well.
TEST(Hub, TheTourBeginsInTheHubWhereverItWasAskedFor) {
    GameRun run;
    GoToHub();
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("TopPanel/Avatar");
    GameRun::Wait(0.5f);
    Player::Press("UserProfile/Tour");
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial/Market/Plate/On"); }, 10));
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map));
    GameRun::Wait(0.6f);
    Player::Press("MapTutorial/Market/Plate/On");
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("Market/Close"); }, 5));
}

// Whose screen takes the hub's place.
TEST(Hub, TheTourGoesOnAfterACarThatItsCrateBrings) {
    GameRun run;
    GoToHub();
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Profile().Resources["blueprint_f_m"] = 1;
    auto crate = New<CrateSlotData>();
    crate->Id = "crate_silver_0";
    crate->SetIsOpen(true);
    Profile().CrateSlots.push_back(crate);
    HubTour::PlayAll();
    for (const char* next : {"MapTutorial/Market/Plate/On", "MapTutorial/Crate/Plate/On",
                             "LeagueCrateOpeningDialog/Skip", "LeagueCrateOpeningDialog/Take"}) {
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(next); }, 5)) << next;
        GameRun::Wait(1);
        Player::Press(next);
    }
    ASSERT_TRUE(GameRun::Claim());
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial2/Map/Plate/On"); }, 10));
    EXPECT_FALSE(Player::Sees("MapTutorial"));
    GameRun::Wait(0.6f);
    auto isActiveShown = [] {
        return MapMenuCarPlaceController::Instance()->CurrentCar()->carData->Model == Profile().ActiveCarModel;
    };
    Player::Press("MapTutorial2/Map/Plate/On");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial2/Career/Plate/On"); }, 5));
    EXPECT_FALSE(isActiveShown()) << "the one that he began with is";
    Player::Press("MapTutorial2/Close");
    EXPECT_TRUE(isActiveShown());
    HubTour::PlayAll();  // once more, from the profile
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial/Market/Plate/On"); }, 5));
    EXPECT_FALSE(Player::Sees("MapTutorial2"));

    HubTour::PlayAll();
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial"); }, 5));
    Player::Press(Key::Escape);  // before its first step is there
    GameRun::Wait(1);
    EXPECT_FALSE(Player::Sees("ExitDialog")) << "the next step would cover it";
    EXPECT_FALSE(Player::Sees("MapTutorial"));

    Player::Press("Map/AllCards");
    HubTour::PlayAll();
    GameRun::Wait(1);
    EXPECT_FALSE(Player::Sees("MapTutorial")) << "it waits until his cards are closed";
    Player::Press(Key::Escape);
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("MapTutorial"); }, 5));
}

TEST(Hub, TheShowcaseTellsWhichCarsTheLeagueBrings) {
    GameRun run;
    GoToHub();
    Profile().Resources["league_rating_points"] = GlobalData::Configurations->League[1]->ratingMin;
    Player::Press("Map/Stage");
    auto shows = [](bool isReached, bool isLocked) {
        EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Showcase); }));
        EXPECT_EQ(Player::Sees("Showcase/Reached"), isReached);
        EXPECT_EQ(Player::Sees("Showcase/Where"), isLocked);
    };
    shows(false, false);  // his own
    Player::Press("Showcase/NextCar");
    shows(true, false);
    Looks::Save("hub/showcase-reached");
    Player::Press("Showcase/PrevCar");
    Player::Press("Showcase/PrevCar");
    shows(false, true);
}

// The settings open above several screens.
TEST(Hub, NoScreenBelowTheSettingsKeepsTheOldLanguage) {
    GameRun run;
    GoToHub();
    auto speak = [](int language) {
        SettingsManager::Change([&](GameSettings& live) { live.Language = language; });
        GameRun::Wait(0.2f);
    };
    std::set<std::string> english, russian;
    for (auto& text : GlobalData::Configurations->Localization) {
        english.insert(text->eng);
        russian.insert(text->rus);
    }
    const std::vector<std::vector<const char*>> ways = {
        {}, {"Map/Garage"}, {"Rating/Upgrade"}, {"Map/Stage", "Showcase/NextCar"}};
    for (auto& way : ways) {
        for (const char* path : way) {
            Player::Press(path);
            GameRun::Wait(0.5f);
            ASSERT_TRUE(GameRun::Until([] { return !SplashScreenController::Instance()->IsActive(); }));
        }
        speak(LocalizationManager::Russian);
        for (Label* label : Scenes::FindAll<Label>())
            if (std::string text = label->GetText(); english.contains(text) && !russian.contains(text))
                ADD_FAILURE() << (way.empty() ? "Map" : way[0]) << ": " << text;
        speak(LocalizationManager::English);
        UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
}

// Two ways that lead to the same screen: the second one has put up its cover when the first one is there already.
TEST(Hub, AScreenThatIsAskedForTwiceTakesTheSecondCoverAway) {
    GameRun run;
    GoToHub();
    auto go = [](ScreenType screen) -> Task<> {
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        UiController::Instance()->ShowScreen(screen, std::string(), false);
    };
    for (ScreenType screen : {ScreenType::Map, ScreenType::CarUpgradeCards, ScreenType::Contracts, ScreenType::Garage})
        for (int time = 0; time < 2; ++time) {
            UiController::Instance()->StartTask(go(screen));
            GameRun::Wait(0.5f);
            EXPECT_TRUE(GameRun::Until([&] { return GameRun::IsOn(screen); }, 5)) << EnumToText(screen) << time;
        }
}

TEST(Hub, AScreenThatIsAskedForTwiceShowsTheLastCar) {
    GameRun run;
    GoToHub();
    auto& all = GlobalData::Configurations->Cars;
    for (auto& car : {all[1], all[2]}) UserProfileExtensions::SetResource(Profile(), car->blueprintId, 99);
    auto go = [](ScreenType screen, std::string model) -> Task<> {
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        UiController::Instance()->ShowScreen(screen, model, false);
    };
    auto ask = [&](ScreenType screen) {
        for (auto& wanted : {all[1], all[2]}) UiController::Instance()->StartTask(go(screen, wanted->id));
        GameRun::Wait(0.5f);
        return GameRun::Until([&] { return GameRun::IsOn(screen); }, 5);
    };
    ASSERT_TRUE(ask(ScreenType::Garage));
    EXPECT_EQ(CarPlaceShowOnlyController::Instance()->Car()->carData->Model, all[2]->id);
    ASSERT_TRUE(ask(ScreenType::Showcase));
    EXPECT_EQ(CarPlaceShowcaseController::Instance()->Car()->carData->Model, all[2]->id);
    ASSERT_TRUE(ask(ScreenType::CarClaim));
    EXPECT_EQ(ClaimPlaceController::Instance()->Car()->carData->Model, all[2]->id);
    EXPECT_TRUE(CarUtils::GetCanClaimCar(all[1]->blueprintId)) << "it waits for a show of its own";
}

// The badges of the hub hear of the new day first.
TEST(Hub, WhatIsOfferedTodayFollowsTheDayBelowAnOpenDialog) {
    GameRun run;
    GoToHub();
    auto seen = [](const char* dialog) {
        std::string texts;
        for (auto* label : Player::Find(dialog).FindAll<Label>()) texts += label->GetText() + "|";
        return texts.substr(0, texts.find("New ones"));
    };
    // Of next year: on New Year's Day the offers may repeat themselves, as days are counted anew.
    auto goTo = [year = DateTime::UtcNow().Calendar().year + 1](int day) {
        GameDateTime::Initialize(DateTime(year, 1, day, 13));
    };
    goTo(6);
    Player::Press("ChallengesButton/Open");
    GameRun::Wait(0.5f);
    std::string challenges = seen("SelectChallenge");
    goTo(7);
    GameRun::Wait(2.5f);
    EXPECT_NE(seen("SelectChallenge"), challenges);
    Player::Press("SelectChallenge/Close");

    UserProfileExtensions::AddResource(User(), "xp", GlobalData::Configurations->Levels[5]->minExp);
    for (auto& today : Challenges::GetToday()) Challenges::Win(today->id);
    Player::Press("Map/Choose");
    GameRun::Wait(0.5f);
    auto badge = [] { return Player::Sees("SelectRace/Challenges/DoorBadge"); };
    EXPECT_FALSE(badge());
    goTo(8);
    GameRun::Wait(2.5f);
    EXPECT_TRUE(badge());
}

TEST(Hub, ACrateOfTheChallengesIsCountedUntilItIsTaken) {
    GameRun run;
    GoToHub();
    Profile().ChallengesProgress = Challenges::GetWinsNeeded();
    EventManager::DispatchEvent(EventTypeConstants::PLAYER_EXP_UPDATED);
    const char *ofHub = "ChallengesButton/Marker", *ofRaces = "SelectRace/Challenges/DoorBadge";
    EXPECT_TRUE(Player::Sees(ofHub));
    Player::Press("Map/Choose");
    EXPECT_TRUE(Player::Sees(ofRaces));
    Player::Press("SelectRace/Challenges");
    Player::Press("ChallengeProgressCrate/Claim");
    EXPECT_FALSE(Player::Sees(ofRaces));
    EXPECT_FALSE(Player::Sees(ofHub));
}
