#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/car/CarRenders.h"
#include "game/car/CarWheelsController.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileFiles.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/StyleScreenController.h"
#include "game/styling/VinylSlotItemContext.h"
#include "game/styling/VinylTool.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"
#include "tests/support/Saves.h"

using namespace Engine;
using namespace Game;

namespace {

void Save(const std::string& name) { Looks::Save("styling/" + name); }

CarData& Own() { return *User().Cars[0]; }
const MaterialData& PaintOf(MaterialType type) {
    return *First(Own().Materials, [&](auto& entry) { return entry.Type == type; });
}
const ExternalPartData& Part(ExternalPartType type) {
    return *First(Own().ExternalParts, [&](auto& entry) { return entry.PartType == type; });
}
float WheelsApart() {  // metres
    const auto& wheels = CarPlaceController::Instance()->Car()->carWheelsController->wheelsData;
    return Length(wheels[1].WheelPosition() - wheels[0].WheelPosition());
}
bool Arrives(ScreenType screen) {
    return GameRun::Until([=] { return GameRun::IsOn(screen); });
}

void Enter() {
    ASSERT_TRUE(Arrives(ScreenType::Map));
    Player::Press("Map/Styling");
    ASSERT_TRUE(Arrives(ScreenType::Style));
}

void OpenEditor() {
    Player::Press("Style/Decals");
    ASSERT_TRUE(Arrives(ScreenType::StyleDecals));
    GameRun::Wait(0.7f);
}

void PressSecond(const char* list) {
    Player::Down(RectTransform::Of(*Player::Find(list).Children()[1]).ScreenRect().Centre());
    Player::Wait(0.1f);
    Player::Up();
}

// Takes hold of the chosen sticker and carries it to a place of the car.
void Carry(Vector3 from, Vector3 to) {
    SceneObject& car = *CarPlaceController::Instance()->Car()->sceneObject;
    Vector2 start(Camera::Main()->ToScreen(car.ToWorld(from))), end(Camera::Main()->ToScreen(car.ToWorld(to)));
    Player::Down(start);
    for (int i = 1; i <= 10; ++i) Player::Move(Lerp(start, end, static_cast<float>(i) / 10));
    Player::Up();
}

}  // namespace

TEST(Styling, ChangesTheCarAtOnceAndKeepsItsLook) {
    GameRun run;
    Window::Resize(640, 360);
    Enter();
    Player::Press("Style/Vinyls");
    GameRun::Wait(0.3f);
    Player::Press("PackItem/Plate");
    GameRun::Wait(0.3f);
    Save("packs");
    const int worn = Own().Vinyls.Count();
    EXPECT_GT(worn, 0);
    Player::Press("PacksBack");
    EXPECT_EQ(Own().Vinyls.Count(), worn) << "it stays on";
    Player::Press("Style/Vinyls");
    GameRun::Wait(0.3f);
    Player::Press("PacksOwn");
    EXPECT_TRUE(Own().Vinyls.empty()) << "as it came";
    EXPECT_TRUE(CarPlaceController::Instance()->Car()->vinyls.empty());
    Player::Press("PackItem/Plate");
    Player::Press("PacksKeep");
    Player::Press("PacksOwn");
    EXPECT_EQ(Own().Vinyls.Count(), worn) << "kept";
    Player::Press("PacksBack");
    GameRun::Wait(0.3f);
    Save("style");

    Player::Press("Style/Glass");
    for (int i = 0; i < 4; ++i) Player::Press("Style/Previous");  // from the fourth to the last one
    GameRun::Wait(0.1f);
    const Rect strip = RectTransform::Of(Player::Find("Tints/View")).ScreenRect();
    EXPECT_LT(Player::PlaceOf("Tints/View/Chosen").x, strip.Right()) << "the chosen tint is seen";
    Save("tints");
    Player::Press(Key::Escape);
    EXPECT_FALSE(Player::Sees("Style/Tints")) << "the strip closes first";
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Style));
    const std::string decor = ContextOf<StyleScreenContext>(Player::Find("Style"))->Decor;
    Player::Press("Style/Decor");
    EXPECT_NE(ContextOf<StyleScreenContext>(Player::Find("Style"))->Decor.Get(), decor);
    GameRun::Wait(2);  // what was changed until now is saved
    const auto plate = CarPlaceController::Instance()->Car()->materials.at(CarMaterialType::number)->Material;
    const Ptr<Texture> plain = plate->GetTexture("_NumTex");
    Player::Press("Style/Plate");
    Player::Write("k1a");
    Player::Press(Key::Left);
    const auto style = ContextOf<StyleScreenContext>(Player::Find("Style"));
    const std::string name = style->Plate;
    Player::Write("*");  // no plate has it, and the next letter comes where it was written
    EXPECT_NE(style->Plate.Get(), name) << "it tells what a plate can have";
    Player::Write("2");
    GameRun::Wait(1);
    EXPECT_LT(OrbitCamera::Current()->Yaw(), 45) << "the plate is behind: he sees what he writes";
    EXPECT_NE(plate->GetTexture("_NumTex"), plain);
    Save("plate");
    Player::Press(Key::Return);
    EXPECT_TRUE(Own().Nickname.ends_with("K12A")) << Own().Nickname;
    GameRun::Wait(2);  // the game may be killed soon after
    std::string faults;
    EXPECT_EQ(ProfileFiles::Read(faults)->Cars[0]->Nickname, Own().Nickname);

    Player::Press("Style/Body");
    ASSERT_TRUE(Arrives(ScreenType::StyleBodyPaint));
    std::string before = PaintOf(MaterialType::body).Paints[0];
    std::string first = ConfigurationsExtensions::GetStockConfiguration(Own())->bodyPaints[0];
    auto paint = First(GlobalData::Configurations->Paints, [&](auto& entry) { return entry.id == first; });
    EXPECT_EQ(Player::Find("Choices/Swatch").Get<Image>().colour, ConfigurationsExtensions::GetColor(*paint));
    EXPECT_EQ(Player::Find("Choices/Gloss").Get<Image>().colour, ConfigurationsExtensions::GetSpecColor(*paint));
    Player::Press("Following");
    EXPECT_EQ(PaintOf(MaterialType::body).Paints[0],
              ConfigurationsExtensions::GetStockConfiguration(Own())->bodyPaints[1]);
    Player::Press("Chrome");
    Player::Press("Following");
    EXPECT_NE(PaintOf(MaterialType::body).Paints[0], before);
    EXPECT_EQ(PaintOf(MaterialType::body).PaintType, PaintType::Chrome);
    GameRun::Wait(0.6f);
    EXPECT_GT(OrbitCamera::Current()->Yaw(), 90) << "and paint from the front again";
    Save("body");
    Player::Press("Back");

    Player::Press("Style/Wheels");
    ASSERT_TRUE(Arrives(ScreenType::StyleWheels));
    for (const char* category : {"Design", "Radius", "Stance", "DiskColour", "InnerColour", "Brakes"}) {
        Player::Press(category);
        Player::Press("Following");
    }
    Player::Press("Stance");
    Player::Press("Following");  // wide
    Player::Press("Design");
    GameRun::Wait(1);
    const float track = WheelsApart();
    for (int i = 0; i < 5; ++i) Player::Press("Following");
    GameRun::Wait(0.3f);
    EXPECT_NEAR(WheelsApart(), track, 0.001f) << "another rim isn't another stance";
    Save("wheels");
    Player::Press("Back");

    for (auto& paint : GlobalData::Configurations->Paints)  // the last one lies far beyond the strip's edge
        if (paint->type_disk)
            First(Own().Materials, [](auto& entry) { return entry.Type == MaterialType::rim; })->Paints[1] = paint->id;
    Player::Press("Style/Wheels");
    ASSERT_TRUE(Arrives(ScreenType::StyleWheels));
    Player::Press("DiskColour");
    GameRun::Wait(0.1f);
    EXPECT_LT(Player::PlaceOf("Strip/View/Chosen").x,
              RectTransform::Of(Player::Find("Strip/View")).ScreenRect().Right())
        << "a strip opens with its chosen one in view";
    const auto rim = CarPlaceController::Instance()->Car()->materials.at(CarMaterialType::rim)->Material;
    const Color painted = rim->GetColor("_SecondColor");
    Player::Press("Previous");
    EXPECT_NE(rim->GetColor("_SecondColor"), painted) << "a new colour is seen at once";
    Player::Press("Back");

    Player::Press("Style/Bumpers");
    ASSERT_TRUE(Arrives(ScreenType::StyleParts));
    GameRun::Wait(0.6f);
    Player::Press("Following");
    GameRun::Wait(0.3f);
    Save("bumper-front");
    EXPECT_FALSE(Part(ExternalPartType::bumperF).PartId.empty());
    Player::Press("Back");
    Player::Press("Style/Home");
    ASSERT_TRUE(Arrives(ScreenType::Map));
    EXPECT_FALSE(CarPlaceController::Instance()->Car());
    EXPECT_TRUE(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, Own()));
    GameRun::Wait(0.3f);
    Save("hub");

    Enter();
    Player::Press("Style/Wheels");
    ASSERT_TRUE(Arrives(ScreenType::StyleWheels));
    Player::Press("Design");
    GameRun::Wait(0.5f);
    EXPECT_TRUE(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, Own())) << "pictures of rims change no car";
}

TEST(Styling, AVinylGoesWhereTheFingerCarriesItAndToTheOtherSide) {
    GameRun run;
    Window::Resize(640, 360);
    Enter();
    OpenEditor();
    Player::Press("StyleDecals/Add");
    GameRun::Wait(0.2f);
    Save("catalogue");
    Player::Press("NewVinyls/VinylItem/Plate");
    ASSERT_EQ(Own().Vinyls.Count(), 1);
    const Ptr<VinylItem> vinyl = Own().Vinyls[0];
    GameRun::Wait(0.3f);
    Save("added");

    OrbitCamera::Current()->RotateToTypeId("vinyls_left", false, true);
    const float begin = vinyl->X;
    for (int i = 0; i < 5; ++i) Player::Press("VinylPad/Plate");  // a touch alone changes nothing
    EXPECT_EQ(vinyl->X, begin);
    vinyl->Scale = 0.3f;
    vinyl->X = 0;
    vinyl->Y = -264;
    vinyl->Angle = -90;
    GameRun::Wait(0.1f);
    // The door of the left side, then 40 cm further back.
    const float x = -CarPlaceController::Instance()->Car()->Size().x / 2;
    Carry({x, 0.6f, 0.1f}, {x, 0.6f, -0.5f});
    EXPECT_GT(vinyl->X, 60);
    EXPECT_NEAR(vinyl->Y, -264, 25);
    GameRun::Wait(0.1f);
    Save("carried");

    // Another finger comes and goes: the first one still has it.
    auto other = [](InputEvent::Kind kind, Vector2 place) {
        Input::Inject({.kind = kind, .finger = 2, .position = place});
        Player::Wait(0.04f);
    };
    SceneObject& car = *CarPlaceController::Instance()->Car()->sceneObject;
    const float carried = vinyl->X, size = vinyl->Scale;
    const Vector2 grip(Camera::Main()->ToScreen(car.ToWorld({x, 0.6f, -0.5f}))), beside = Player::PlaceOf("Tool");
    Player::Down(grip);
    other(InputEvent::Kind::FingerDown, {beside.x, 350});
    other(InputEvent::Kind::FingerUp, {beside.x, 350});
    for (float way : {10, 20, 30}) Player::Move(grip + Vector2(-way, 0));
    Player::Up();
    EXPECT_GT(std::abs(vinyl->X - carried), 10);

    // One that the system takes away from another sticker has not chosen it, also not with the next touch.
    auto& tool = *Scenes::FindFirst<VinylTool>();
    Own().Vinyls.push_back(Copy(vinyl));
    Own().Vinyls[1]->X = -100;
    tool.Select(nullptr), tool.Select(vinyl);
    const Vector2 there(Camera::Main()->ToScreen(car.ToWorld({x, 0.6f, 0.5f})));
    EXPECT_EQ(tool.At(there), Own().Vinyls[1]);
    other(InputEvent::Kind::FingerDown, there);
    other(InputEvent::Kind::FingerCancel, there);
    Player::Down(grip + Vector2(-30, 0));
    Player::Up();
    Own().Vinyls.pop_back();

    float yaw = OrbitCamera::Current()->Yaw();
    Player::Drag("StyleDecals/Tool", {60, 0});  // beside the sticker: the car turns, the sticker stays
    EXPECT_GT(std::abs(DeltaAngle(yaw, OrbitCamera::Current()->Yaw())), 5);

    float before = vinyl->X;
    Player::Press(Key::Right);  // the game may be killed soon after
    GameRun::Wait(2);
    std::string faults;
    EXPECT_NE(vinyl->X, before);
    EXPECT_EQ(ProfileFiles::Read(faults)->Cars[0]->Vinyls[0]->X, vinyl->X);

    Player::Press("StyleDecals/Colour");
    Player::Press("Colours/Following");
    const Vector2 colours = Player::PlaceOf("Colours/Strip");
    Player::Down(colours);
    other(InputEvent::Kind::FingerDown, colours + Vector2(60, 0));
    other(InputEvent::Kind::FingerMove, colours + Vector2(120, 0));
    other(InputEvent::Kind::FingerUp, colours + Vector2(120, 0));
    Player::Up();
    EXPECT_EQ(vinyl->Scale, size) << "they scrolled the colours";
    EXPECT_NE(vinyl->ColorId, "Grey200");
    Player::Press("StyleDecals/Back");
    Player::Press("StyleDecals/Mirror");
    EXPECT_TRUE(vinyl->Flip);
    Player::Press("ToGlass");
    EXPECT_EQ(vinyl->TargetType, VinylTargetType::Glass);
    Player::Press("ToBody");
    Player::Press("StyleDecals/Back");

    // A second one on top, which goes below when it is held and moved to the front of the list.
    Player::Press("StyleDecals/Add");
    Player::Press("NewVinyls/VinylItem/Plate");
    const float hood = Own().Vinyls[1]->X;
    Player::Press("ToGlass");
    EXPECT_EQ(Own().Vinyls[1]->X, VinylRules::Side{.target = VinylTargetType::Glass}.NewVinyl()->X) << "in sight";
    Player::Press("ToBody");
    EXPECT_EQ(Own().Vinyls[1]->X, hood);
    Player::Press("StyleDecals/Back");
    ASSERT_EQ(Own().Vinyls[0], vinyl);
    auto& list = Player::Find("Vinyls/Choices");
    Vector2 first = RectTransform::Of(*list.Children()[0]).ScreenRect().Centre(),
            second = RectTransform::Of(*list.Children()[1]).ScreenRect().Centre();
    Player::Down(second);
    Player::Wait(0.4f);
    for (int i = 1; i <= 5; ++i) Player::Move(Lerp(second, first, static_cast<float>(i) / 5));
    Player::Move({first.x - 30, first.y});  // on the first one it would stay behind that
    Save("reordered");
    Player::Up();
    EXPECT_EQ(Own().Vinyls[1], vinyl);
    for (int place : {0, 1}) {  // the first one lands behind the second, also when the finger slips off that
        Player::Down(first);
        Player::Wait(0.4f);
        for (int i = 1; i <= 5; ++i) Player::Move(Lerp(first, second, static_cast<float>(i) / 5));
        Player::Move({second.x, second.y + 60});
        Player::Up();
        EXPECT_EQ(Own().Vinyls[place], vinyl);
    }

    // More than the strip shows: at its end the held one goes on to the last place.
    for (int i = 0; i < 14; ++i) Own().Vinyls.push_back(Copy(Own().Vinyls[0]));
    Player::Press("StyleDecals/Add");
    Player::Press("StyleDecals/Back");
    auto others = Own().Vinyls;
    others.pop_back();
    Player::Find("Vinyls/Choices").Children().back()->FindInChildren<Button>()->Press();
    Player::Press("StyleDecals/Remove");
    EXPECT_EQ(Own().Vinyls, others) << "only the chosen one goes";
    Rect strip = RectTransform::Of(Player::Find("Vinyls/View")).ScreenRect();
    Player::Down(second);
    Player::Wait(0.4f);
    Player::Move({strip.Right() - 5, second.y});
    Player::Wait(4);
    Save("moved-on");
    Player::Up();
    EXPECT_EQ(Own().Vinyls.back(), vinyl);

    // While one finger carries a sticker, or is on the pad, another one presses what takes that away.
    auto tap = [&](Vector2 place) {
        other(InputEvent::Kind::FingerDown, place);
        other(InputEvent::Kind::FingerUp, place);
    };
    auto shown = Player::Find("Vinyls/Choices").Children();
    Vector2 last = RectTransform::Of(*shown.back()).ScreenRect().Centre(),
            behind = RectTransform::Of(*shown[shown.size() - 2]).ScreenRect().Centre();
    Player::Down(behind);
    Player::Wait(0.4f);
    Player::Move(last);
    Player::Move({last.x, last.y + 1});
    tap(behind);
    const auto body = CarPlaceController::Instance()->Car()->materials.at(CarMaterialType::body)->Material;
    EXPECT_EQ(body->GetTexture("_MainTex"), PictureOf(*vinyl)) << "not the picture of the whole car";
    Player::Up();
    Player::Down("VinylPad");
    tap(Player::PlaceOf("StyleDecals/Back"));
    Player::Up();
    tap(behind);
    EXPECT_TRUE(Player::Sees("VinylPad"));
    EXPECT_FALSE(Player::Sees("VinylPad/Held"));
    const Rect pad = RectTransform::Of(Player::Find("VinylPad")).ScreenRect();
    for (float turn = 0; turn < 360; turn += 10) {
        const float angle = turn * DegreesToRadians;
        Player::Down(pad.Centre() + Vector2(std::cos(angle), std::sin(angle)) * (0.48f * pad.width));
        EXPECT_TRUE(Player::Sees("VinylPad/Held")) << "at its edge, " << turn;
        Player::Up();
    }
    Player::Down(Vector2(pad.Right(), pad.Top()) - pad.width / 16);
    EXPECT_FALSE(Player::Sees("VinylPad/Held")) << "beside the round pad";
    Player::Up();
    Player::Press("StyleDecals/Back");
    Player::Down(behind);
    Player::Wait(0.4f);
    Player::Move(last);
    Player::Move({last.x, last.y + 1});
    tap(Player::PlaceOf("StyleDecals/Home"));
    ASSERT_TRUE(Arrives(ScreenType::Map));
    EXPECT_FALSE(Player::Sees("Error"));
    Player::Up();
    Enter();
    OpenEditor();

    // One by side, and its mirror image on the other.
    Player::Press("StyleDecals/RemoveAll");
    Player::Press("StyleDecals/BySide");
    GameRun::Wait(0.7f);
    Player::Press("Slots/VinylItem/Plate");
    EXPECT_TRUE(Own().Vinyls.empty()) << "a place without a picture isn't a vinyl";
    Player::Press("SideItems/VinylItem/Plate");
    ASSERT_EQ(Own().Vinyls.Count(), 1);
    EXPECT_EQ(Own().Vinyls[0]->SideType, VinylSideType::Left);
    // The colour stays with another picture of the same kind.
    const auto& paints = GlobalData::Configurations->Paints;
    Own().Vinyls[0]->ColorId = paints[1]->id;
    PressSecond("SideItems/Choices");
    EXPECT_EQ(Own().Vinyls[0]->ColorId, paints[1]->id);
    PressSecond("SideCategories/Choices");
    Player::Press("SideItems/VinylItem/Plate");
    EXPECT_EQ(Own().Vinyls[0]->ColorId, paints[0]->id);
    GameRun::Wait(0.7f);
    Save("side-left");
    Player::Press("VinylsPanel/Copy");
    ASSERT_EQ(Own().Vinyls.Count(), 2);
    EXPECT_EQ(Own().Vinyls[1]->SideType, VinylSideType::Right);
    Player::Press("SideBack");
    Player::Press("SideBack");
    Player::Press("VinylsPanel/SideRight");
    GameRun::Wait(0.7f);
    Save("side-right");
    Player::Press("Slots/VinylItem/Plate");
    Player::Press("SlotRemove");
    ASSERT_EQ(Own().Vinyls.Count(), 1) << "the other side's stays";
    EXPECT_EQ(Own().Vinyls[0]->SideType, VinylSideType::Left);
    Player::Press("VinylsPanel/Picture");
    Player::Press("SideItems/VinylItem/Plate");
    EXPECT_EQ(Own().Vinyls.Count(), 2) << "its place takes another one";
    for (int i = 0; i < 3; ++i) Player::Press("SideBack");
    EXPECT_TRUE(Player::Sees("StyleDecals/Add"));

    Player::Press("StyleDecals/Back");
    ASSERT_TRUE(Arrives(ScreenType::Style));
    Player::Press("Style/Back");
    ASSERT_TRUE(Arrives(ScreenType::Garage));
    EXPECT_FALSE(CarPlaceController::Instance()->Car());
    EXPECT_TRUE(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, Own()));
    GameRun::Wait(0.3f);
    Save("garage");
}

// Phones are low, tablets high; a sticker may go to the very ends of the car.
TEST(Styling, TheLongestCarIsSeenWholeWhileOneOfItsSidesIsWorkedOn) {
    GameRun run;
    Enter();
    OpenEditor();
    auto* place = CarPlaceController::Instance();
    place->CreateCarSynchronously(CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at("ketterick_drover")));
    const Vector3 size = place->Car()->Size();
    OrbitCamera::Current()->Show(place->Object(), size);
    Player::Press("StyleDecals/BySide");
    for (Vector2 window : {Vector2(1280, 720), Vector2(1600, 720), Vector2(1024, 768)}) {
        Window::Resize(static_cast<int>(window.x), static_cast<int>(window.y));
        GameRun::Wait(1);
        for (const char* side : {"SideLeft", "SideRight", "SideTop"}) {
            SCOPED_TRACE(std::to_string(window.x) + " " + side);
            Player::Press(std::string("VinylsPanel/") + side);
            Player::Press("Slots/VinylItem/Plate");
            GameRun::Wait(1);
            for (int corner = 0; corner < 8; ++corner) {
                Vector3 point(corner & 1 ? 0.5f : -0.5f, corner & 2 ? 1 : 0, corner & 4 ? 0.5f : -0.5f);
                Vector3 seen = Camera::Main()->ToScreen(place->Car()->sceneObject->ToWorld(point * size));
                const SceneObject* met = Canvas::AnyObjectAt(Vector2(seen));
                EXPECT_TRUE(met && met->FindInParents<StageView>()) << seen.x << " " << seen.y;
            }
            Player::Press("SideBack");
            Player::Press("SideBack");
        }
    }
    Window::Resize(1280, 720);
}

TEST(Styling, ALookSurvivesTheEndOfTheGameInTheEditorAndAFullDisk) {
    {
        GameRun run;
        Window::Resize(640, 360);
        Enter();
        OpenEditor();
        Player::Press("StyleDecals/Add");
        Player::Press("NewVinyls/VinylItem/Plate");
        Player::Press("StyleDecals/Back");
        Player::Press("StyleDecals/Add");
        Player::Press("Categories/VinylItem/Plate");
        PressSecond("NewVinyls/Choices");
        Loop::Quit();
    }
    GameRun run(GameRun::Data::Kept);
    Window::Resize(640, 360);
    ASSERT_TRUE(Arrives(ScreenType::Map));
    const int worn = Own().Vinyls.Count();
    ASSERT_GT(worn, 1) << "of the ready-made pack";
    EXPECT_TRUE(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, Own())) << "the hub has painted it anew";

    Player::Press("Map/Styling");
    ASSERT_TRUE(Arrives(ScreenType::Style));
    OpenEditor();
    Player::Find("Vinyls/VinylItem").FindInChildren<Button>()->Press();
    Player::Press("StyleDecals/Remove");
    Player::Press("StyleDecals/Add");
    Player::Press("Categories/VinylItem/Plate");
    PressSecond("NewVinyls/Choices");
    GameRun::Wait(0.3f);
    Save("set-in-editor");
    EXPECT_GE(Own().Vinyls.Count(), worn);
    Player::Press("NewVinyls/VinylItem/Plate");
    EXPECT_EQ(Own().Vinyls.Count(), worn - 1) << "what the list has last shown";
    Player::Press("StyleDecals/Back");
    Player::Press("StyleDecals/RemoveAll");
    EXPECT_TRUE(Own().Vinyls.empty());
    FullDisk disk(1000);
    Log::SetPrinting(false);
    Player::Press("StyleDecals/Home");
    ASSERT_TRUE(Arrives(ScreenType::Map)) << "not in the error dialog";
    Log::SetPrinting(true);
    EXPECT_TRUE(Own().Vinyls.empty());
    EXPECT_TRUE(CarRenders::HasCarRender(Own())) << "in memory";
}

// A new player's way, all of it by finger: his car is seen from all sides, and is the one that he drives.
TEST(Styling, TheFirstCarIsStyledInThreeStepsAndThenRaced) {
    GameRun run;
    Window::Resize(640, 360);
    ASSERT_TRUE(Arrives(ScreenType::TutorialFirstClaimCar));
    std::string paint = PaintOf(MaterialType::body).Paints[0], rim = Part(ExternalPartType::disk).PartId;
    for (int i = 0; i < 2; ++i) Player::Press("Following");
    GameRun::Wait(0.5f);
    Save("first-1-colour");
    Player::Press("NextStep");
    for (int i = 0; i < 2; ++i) Player::Press("Following");
    GameRun::Wait(0.3f);
    Save("first-2-wheels");
    Player::Press("NextStep");
    for (int i = 0; i < 2; ++i) Player::Press("Following");
    Player::Press("PrevStep");
    Player::Press("NextStep");
    Player::Press("Following");  // goes on from what was chosen before
    EXPECT_NE(PaintOf(MaterialType::body).Paints[0], paint);
    EXPECT_NE(Part(ExternalPartType::disk).PartId, rim);
    EXPECT_GT(Own().Vinyls.Count(), 2);
    for (int side = 0; side < 4; ++side) {
        GameRun::Wait(1);
        Save("first-3-side-" + std::to_string(side));
        Player::Drag("TutorialFirstClaimCar/Stage", {250, 0});  // a quarter round
    }
    Player::Press("FirstRace");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }, 90));
    GameRun::Until([] { return RaceRun::Current()->Phase() >= RacePhase::Go; }, 30);
    GameRun::Wait(1.5f);
    Save("first-4-race");
    EXPECT_EQ(RaceRun::Current()->Player()->carData->Vinyls.Count(), Own().Vinyls.Count());
    EXPECT_TRUE(CarRenders::AvailableOnDriveVynils(VinylTargetType::Body, Own()));
}
