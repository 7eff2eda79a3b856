#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/LensFlare.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Window.h"
#include "engine/files/JsonFile.h"
#include "engine/scene/Loop.h"
#include "game/camera/RaceCameraConfigAsset.h"
#include "game/car/GarageCar.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/data/GlobalData.h"
#include "game/presentation/CarMaterialNumber.h"
#include "game/presentation/CarVinyl.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/VinylRules.h"
#include "game/start/ApplicationManager.h"
#include "game/styling/CarLook.h"
#include "game/styling/GarageEditCar.h"
#include "game/styling/VinylSlotItemContext.h"

using namespace Game;

namespace {

class DisplayCar : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        GlobalData::LoadConfigurations(true);
        GlobalData::GameSettings = New<GameSettings>();
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
        GlobalData::GameSettings = New<GameSettings>();
        callback = Log::AddCallback([this](auto& text, auto&, Log::Type type) {
            if (type != Log::Type::Log) complaints += text + "\n";
        });
    }
    void TearDown() override {
        Log::RemoveCallback(callback);
        GlobalData::UserProfile = nullptr;
        GlobalData::GameSettings = nullptr;
        GlobalData::Configurations = nullptr;
        Loop::Reset();
    }
    static Ptr<GarageCar> Make(const Ptr<CarData>& data, CarVisualSettings settings = {}) {
        return Car::Make<GarageCar>(data, settings, SceneObject::Make("place"), "car");
    }
    static Ptr<CarData> Record(const std::string& model) {
        return CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(model));
    }
    std::string complaints;
    int callback = 0;
};

}  // namespace

TEST_F(DisplayCar, EveryCarOfTheGameIsWhole) {
    for (auto& config : GlobalData::Configurations->Cars) {
        SCOPED_TRACE(config->id);
        Ptr<GarageCar> car = Make(Record(config->id));
        for (auto& element : car->elements) {
            const CarElementInfo& info = element->ElementInfo();
            if (!info.WithMaterial()) continue;
            auto* renderer = element->sceneObject->Find<MeshRenderer>();
            ASSERT_TRUE(renderer && renderer->mesh) << EnumToText(info.elementType);
            EXPECT_TRUE(renderer->material && renderer->material->GetShader()) << EnumToText(info.elementType);
        }
        for (CarWheel& wheel : car->carWheelsController->wheelsData) {
            EXPECT_EQ(wheel.WheelPosition().x < 0, wheel.IsLeft());
            EXPECT_EQ(wheel.WheelPosition().z > 0, wheel.IsFront());
        }
        for (CarElementType tyre : {CarElementType::tyreFL_lod0, CarElementType::tyreRR_lod0})
            EXPECT_NEAR(car->FindElement(tyre)->sceneObject->Get<MeshRenderer>().WorldBounds().min.y, 0, 0.025f)
                << "its tyres stand on the ground";
        EXPECT_GT(car->Size().z, 3.3f);
        Ref<SceneObject> object = car->sceneObject;
        car->Destroy();
        Ptr<CarData> tempting = CarBuilding::ToShowcaseCarData(*config);
        for (auto& vinyl : tempting->Vinyls)
            EXPECT_TRUE(First(GlobalData::Configurations->Vinyls, [&](auto& known) { return known.id == vinyl->Id; }));
        Make(tempting)->Destroy();
        Loop::Advance(0.02f);
        EXPECT_FALSE(object);
    }
    EXPECT_EQ(complaints, "");
}

TEST_F(DisplayCar, TheWidestTextFitsOnItsPlate) {
    constexpr int Frame = 20;
    Ptr<CarData> car = Record(GlobalData::Configurations->Cars[0]->id);
    CarMaterialNumber plate;
    plate.Car = car;
    plate.Material = New<Engine::Material>("Custom/Car/Number");
    auto inked = [&](int fromX, int toX) {
        int count = 0;
        for (int x = fromX; x < toX; ++x)
            for (int y = 0; y < 256; ++y) count += plate.Material->GetTexture("_NumTex")->GetPixel(x, y).a > 0.1f;
        return count;
    };
    for (const char* text : {"WWWWWWWWWW", "MMMMMMMMMM", "I"}) {
        car->Nickname = text;
        plate.UpdateTextures();
        plate.Apply();
        EXPECT_EQ(inked(0, Frame) + inked(512 - Frame, 512), 0) << text;
        EXPECT_GT(inked(Frame, 512 - Frame), 100) << text;
    }
}

TEST_F(DisplayCar, NothingOfItComesBeforeTheBonnetView) {
    constexpr float Clearance = 0.15f, HalfWidth = 0.6f;
    auto cameras = ReadJsonFile<RaceCameraConfigAsset>("Cameras/RaceCamera");
    for (auto& config : GlobalData::Configurations->Cars) {
        auto view = First(cameras.raceSettings, [&](auto& settings) {
            return settings.name == "race_on_hood" && settings.carSize == config->size;
        });
        ASSERT_TRUE(view) << config->size;
        const Vector3 eye = view->targetOffset - Forward * view->minDistance;
        Ptr<GarageCar> car = Make(Record(config->id));
        float highest = 0;
        for (auto* part : car->sceneObject->FindAll<MeshRenderer>()) {
            if (!part->mesh) continue;
            for (Vector3 vertex : part->mesh->vertices) {
                const Vector3 place = part->Object().Position() + part->Object().Rotation() * vertex;
                if (place.z > eye.z && std::abs(place.x) < HalfWidth) highest = std::max(highest, place.y);
            }
        }
        EXPECT_GT(highest, 0.5f) << config->id << " has a bonnet there";
        EXPECT_LT(highest, eye.y - Clearance) << config->id;
        car->Destroy();
    }
}

TEST_F(DisplayCar, WearsWhatItsRecordSays) {
    Ptr<CarData> data = Record("aurelle_wren");
    Ptr<MaterialData> paint = First(data->Materials, [](auto& entry) { return entry.Type == MaterialType::body; });
    paint->Paints = {"Blue"};
    paint->PaintType = PaintType::Matted;
    Ptr<GarageCar> car = Make(data);
    auto material = car->materials.at(CarMaterialType::body);
    EXPECT_EQ(material->Material->GetColor("_Color"), Color::FromBytes(0x08, 0x57, 0x9E));
    EXPECT_EQ(material->Material->GetShader()->name, "Custom/Car/BodyMatted");
    paint->Paints = {"Red"};
    paint->PaintType = PaintType::Chrome;
    material->InitMaterial();
    material->UpdateParams();
    material->Apply();
    auto* body = car->FindElement(CarElementType::body_frame)->sceneObject->Find<MeshRenderer>();
    EXPECT_EQ(body->material->GetShader()->name, "Custom/Car/BodyChrome") << "the car on show changes at once";
    EXPECT_EQ(body->material->GetColor("_Color"), Color::FromBytes(0x9E, 0x05, 0x09));
}

TEST_F(DisplayCar, KeepsItsColourFromAllSidesInTheMenu) {
    Shader::SetKeyword("SIMPLE_GRAPHICS", false);  // another test may have left it on
    auto& camera = SceneObject::Make("eye").Add<Camera>();
    camera.fieldOfView = 34;
    auto& surroundings = SceneObject::Make("surroundings").Add<Environment>();
    Ptr<CarData> data = Record("ketterick_drover");
    CarLook::FindMaterial(*data, MaterialType::body)->Paints = {"Green"};
    Ptr<GarageCar> car = Make(data);
    Engine::Material& paint = *car->materials.at(CarMaterialType::body)->Material;
    auto parts = car->sceneObject->FindAll<MeshRenderer>();
    std::erase_if(parts, [&](auto* part) { return !part->material || &*part->material != &paint; });
    const std::pair<const char*, const char*> places[] = {{"lookout", "Lookout"}, {"garage", "Garage"}};
    for (auto& [light, place] : places) {
        surroundings.light = LightPreset::Load(light);
        surroundings.SetReflection(Texture::Load(std::string("Cubemaps/") + place));
        for (int yaw = 0; yaw < 360; yaw += 60) {
            const Quaternion look = Euler(5, static_cast<float>(yaw), 0);
            car->sceneObject->SetRotation(Euler(0, static_cast<float>(yaw) - 145, 0));  // its bonnet is seen
            camera.Object().SetRotation(look);
            camera.Object().SetPosition(Up * 0.65f - look * Forward * 7.f);
            Ptr<Texture> whole = camera.Photograph(480, 270);
            for (auto* part : parts) part->SetEnabled(false);
            Ptr<Texture> bare = camera.Photograph(480, 270);
            for (auto* part : parts) part->SetEnabled(true);
            int painted = 0, green = 0;
            for (int y = 0; y < 270; ++y)
                for (int x = 0; x < 480; ++x) {
                    const Color seen = whole->GetPixel(x, y), behind = bare->GetPixel(x, y);
                    if (std::abs(seen.r - behind.r) + std::abs(seen.g - behind.g) + std::abs(seen.b - behind.b) < 0.1f)
                        continue;
                    ++painted;
                    green += seen.g > 1.15f * std::max(seen.r, seen.b);
                }
            EXPECT_GT(painted, 3000);
            EXPECT_GT(green, painted * 0.78f) << place << ", looking " << yaw;
        }
    }
}

TEST_F(DisplayCar, NoGapBetweenItsPanelsShinesOnThePaint) {
    Scenes::Load("Saltmere_day");
    while (!Scenes::IsLoaded("Saltmere_day")) Loop::Advance(0.02f);
    auto& camera = SceneObject::Make("eye").Add<Camera>();
    camera.fieldOfView = 34;
    Ptr<CarData> data = Record("aurelle_sable");
    Ptr<MaterialData> paint = First(data->Materials, [](auto& entry) { return entry.Type == MaterialType::body; });
    paint->Paints = {"Red"};
    for (PaintType finish : {PaintType::Metallic, PaintType::Matted, PaintType::Chrome}) {
        paint->PaintType = finish;
        Ptr<GarageCar> car = Make(data);
        Engine::Material& trim = *car->materials.at(CarMaterialType::decor)->Material;
        auto parts = car->sceneObject->FindAll<MeshRenderer>();
        MeshRenderer& exterior =
            **std::ranges::find_if(parts, [&](auto* part) { return part->material && &*part->material == &trim; });
        int gaps = 0, shining = 0;
        for (float yaw : {145.f, 325.f}) {
            const Quaternion look = Euler(8, yaw, 0);
            camera.Object().SetRotation(look);
            camera.Object().SetPosition(Up * 0.65f - look * Forward * 6.f);
            Ptr<Texture> whole = camera.Photograph(960, 540);
            const Color around = trim.GetColor("_Color");
            trim.Set("_Color", Color(0, 0, 1));
            Ptr<Texture> marked = camera.Photograph(960, 540);
            trim.Set("_Color", around);
            exterior.SetEnabled(false);
            Ptr<Texture> bare = camera.Photograph(960, 540);
            exterior.SetEnabled(true);
            for (int y = 0; y < 540; ++y)
                for (int x = 0; x < 960; ++x) {
                    if (marked->GetPixel(x, y).b < whole->GetPixel(x, y).b + 0.1f) continue;
                    ++gaps;
                    shining += whole->GetPixel(x, y).r > bare->GetPixel(x, y).r + 0.06f;
                }
        }
        car->Destroy();
        EXPECT_GT(gaps, 300) << EnumToText(finish);
        EXPECT_LT(shining, gaps / 50) << EnumToText(finish);
    }
}

TEST_F(DisplayCar, LooksToOthersAsToItsOwner) {
    Ptr<CarData> car = Record("aurelle_wren");
    car->Nickname = "ROSE-77";
    car->StanceId = "low";
    CarLook::FindPart(*car, ExternalPartType::bumperF)->PartId = "bumperF_002";
    ExternalPartData& disk = *CarLook::FindPart(*car, ExternalPartType::disk);
    disk.PartId = "rim_022";
    ExternalPartDataExtensions::SetAdditionalParameter(disk, ExternalPartAddParamType::rimSize, 0.75f);
    for (MaterialType type : {MaterialType::body, MaterialType::glass, MaterialType::brakes})
        CarLook::FindMaterial(*car, type)->Paints = {"Black"};
    CarLook::FindMaterial(*car, MaterialType::decor)->PaintType = PaintType::Matted;
    VinylRules::Add(*car, "text_saltmere")->TargetType = VinylTargetType::Glass;
    EXPECT_EQ(CarDataExtensions::GetVisualsMD5Hash(*ForeignCar(*car)), CarDataExtensions::GetVisualsMD5Hash(*car));
}

TEST_F(DisplayCar, ItsVinylsGoOnBeyondTheirEdgesAsTheConfigurationSays) {
    VinylConfig& config = *GlobalData::Configurations->Vinyls[0];
    auto vinyl = New<VinylItem>();
    vinyl->Id = config.id;
    const std::pair<const char*, Wrap> modes[] = {
        {"Repeat", Wrap::Repeat}, {"Mirror", Wrap::Mirror}, {"Clamp", Wrap::Clamp}, {"unheard of", Wrap::Clamp}};
    for (auto& [name, mode] : modes) {
        config.wrap = name;
        CarVinyl worn(vinyl);
        EXPECT_EQ(worn.Texture()->wrap, mode) << name;
        VinylSlotItemContext::Make(vinyl, VinylSlotItemContext::SlotItemTypes::VINYL, {});
        EXPECT_EQ(worn.Texture()->wrap, mode) << name << ", also while a list shows it";
    }
    vinyl->Id = "one of another version";
    EXPECT_EQ(CarVinyl(vinyl).GetMatrix(), Matrix4(1)) << "the editor can still choose it, to take it off";
}

TEST_F(DisplayCar, ASmallVinylDrawsNoBandsAcrossTheCar) {
    auto vinyl = New<VinylItem>();
    vinyl->Id = "image_flame";
    vinyl->Scale = 0.07f;
    auto baked = VinylTextureUtils::MergeAllVinyls({New<CarVinyl>(vinyl)}, {}, 1);
    float most = 0;
    for (int i = 0; i < baked->Width(); ++i) most = std::max({most, baked->GetPixel(i, 9).a, baked->GetPixel(9, i).a});
    EXPECT_EQ(most, 0);
}

TEST_F(DisplayCar, ItsVinylsKeepTheirShapeHoweverTheyAreTurned) {
    auto vinyl = New<VinylItem>();
    vinyl->Id = "text_saltmere";
    vinyl->Scale = 0.5f;
    for (float angle : {-90.f, 0.f, 30.f}) {
        vinyl->Angle = angle;
        CarVinyl worn(vinyl);
        const Matrix4 onCar = Inverse(worn.GetMatrix());
        auto pixels = [&](Vector3 edge) { return Length(Vector3(onCar * Vector4(edge, 0))) * 1024; };
        EXPECT_NEAR(pixels(Right), 0.5f * static_cast<float>(worn.Texture()->Width()), 0.1f) << angle;
        EXPECT_NEAR(pixels(Up), 0.5f * static_cast<float>(worn.Texture()->Height()), 0.1f) << angle;
    }
}

TEST_F(DisplayCar, ANewVinylForTheWindowsIsSeenThere) {
    const auto vinyl = VinylRules::Side{.target = VinylTargetType::Glass}.NewVinyl();
    constexpr float Reach = 512 * 0.45f;  // from the middle of a picture to the edge of what is drawn there
    for (auto& config : GlobalData::Configurations->Cars) {
        auto car = Car::Make<GarageEditCar>(Record(config->id), {}, SceneObject::Make("place"), "car");
        for (float edge : {-Reach, Reach}) {
            const float place = 0.5f + (vinyl->X + edge * vinyl->Scale) / VinylRules::GlassSize;
            bool isSeen = false;
            for (float z = 3; z > -3 && !isSeen; z -= 0.01f) {
                auto touched = car->Find({0, 5, z}, -Up);
                isSeen = touched && touched->target == vinyl->TargetType && std::abs(touched->place.x - place) < 0.003f;
            }
            EXPECT_TRUE(isSeen) << config->id << (edge < 0 ? ", its lower edge" : ", its upper edge");
        }
        car->Destroy();
    }
}

TEST_F(DisplayCar, ItsLampsComeOnWithoutAFlash) {
    Ptr<GarageCar> car = Make(Record("aurelle_wren"));
    auto& eye = SceneObject::Make("eye").Add<Camera>().Object();
    eye.tag = "MainCamera";
    eye.SetPosition({6, 1, 2});
    car->SetEngine(false);
    Loop::Advance(0.02f);
    car->SetEngine(true);
    std::vector<float> first;
    auto lamps = car->sceneObject->FindAll<LensFlare>();
    ASSERT_FALSE(lamps.empty());
    for (auto* lamp : lamps) first.push_back(lamp->Brightness());
    Loop::Advance(0.02f);
    for (size_t i = 0; i < lamps.size(); ++i) EXPECT_NEAR(first[i], lamps[i]->Brightness(), 0.01f);
}

TEST_F(DisplayCar, ItsWheelsSteerAndRoll) {
    Ptr<GarageCar> car = Make(Record("aurelle_wren"), {.defaultSteerAngle = 25});
    auto facing = [&](CarElementType part) { return car->FindElement(part)->sceneObject->LocalRotation(); };
    Ptr<GarageCar> straight = Make(Record("aurelle_wren"));
    auto turned = [&](CarElementType part) {
        return Angle(facing(part), straight->FindElement(part)->sceneObject->LocalRotation());
    };
    EXPECT_NEAR(turned(CarElementType::brakeFL), 25, 0.5f);
    EXPECT_NEAR(turned(CarElementType::brakeRL), 0, 0.5f);

    Loop::Advance(0.02f);  // it stands where it was put
    Quaternion tyre = facing(CarElementType::tyreRL_lod0), brake = facing(CarElementType::brakeRL);
    car->sceneObject->SetPosition({0, 0, 0.35f});  // a radius further: one radian
    Loop::Advance(0.02f);
    EXPECT_NEAR(Angle(tyre, facing(CarElementType::tyreRL_lod0)), RadiansToDegrees, 1);
    EXPECT_NEAR(Angle(brake, facing(CarElementType::brakeRL)), 0, 0.5f);
}
