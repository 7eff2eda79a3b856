#include "game/debug/BenchPageController.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Model.h"
#include "engine/input/Device.h"
#include "engine/input/Touches.h"
#include "engine/ui/Animator.h"
#include "game/car/PrerenderCarPlaceController.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/debug/BenchmarkCarPlaceController.h"
#include "game/debug/DrawGizmoUtils.h"
#include "game/debug/MeshReport.h"
#include "game/debug/WheelSpinTest.h"
#include "game/frame/Extensions.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/CarMaterials.h"
#include "game/presentation/MeshSerializer.h"
#include "game/presentation/SceneMotion.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarUtils.h"
#include "game/rules/NicknameGenerator.h"

namespace Game {

FIELDS(BenchPageController, cars, materials, roads, effects, answer, touches, crate, front, side)
HANDLERS(BenchPageController, OnBuild, OnWheelDetails, OnClear, OnSixCars, OnSpeed, OnPaint, OnMaterial, OnRims, OnMesh,
         OnPictures, OnBoxes, OnDetails, OnCrate, OnRoad, OnRoadPlace, OnNames, OnEffect, OnEffectStrength)

namespace {

// Materials that no car of today asks for.
template <class T>
Ptr<CarMaterial> Make() {
    return New<T>();
}
struct SpecialMaterial {
    const char* name;
    CarMaterialInfo info;
};
constexpr SpecialMaterial SpecialMaterials[] = {
    {"exhaust", {CarMaterialType::undefined, Make<CarMaterialExhaust>, "Custom/Car/Rim"}},
    {"interior", {CarMaterialType::undefined, Make<CarMaterialInterior>, "Custom/Car/Brakes"}},
    {"wing", {CarMaterialType::undefined, Make<CarMaterialWing>, "Custom/Car/Body"}},
    {"wing decor", {CarMaterialType::undefined, Make<CarMaterialWingDecor>, "Custom/Car/Decor"}},
};

// The smallest or largest form of a wheel's part.
Ptr<Mesh> WheelForm(const CarData& car, ExternalPartType type, const std::string& form) {
    Ptr<ExternalPartData> part = First(car.ExternalParts, [=](auto& part) { return part.PartType == type; });
    Ptr<Model> model =
        part ? ResourcesManager::Load<Model>(Config::CAR_COMMON_MODEL_PARTS_URI, "Wheels", part->PartId) : nullptr;
    return model ? model->FindMesh(part->PartId + form) : nullptr;
}

}  // namespace

void BenchPageController::OnStart() {
    builder = Scenes::FindFirst<CarBuilder>();
    for (auto& car : GlobalData::Configurations->Cars) cars->Add(New<ValueOption<Ptr<CarConfig>>>(car->id, car));
    for (auto& track : GlobalData::Configurations->Tracks)
        roads->Add(New<ValueOption<Ptr<TrackConfig>>>(track->id, track));
    materials->Add(New<ValueOption<const SpecialMaterial*>>("-", nullptr));
    for (auto& material : SpecialMaterials)
        materials->Add(New<ValueOption<const SpecialMaterial*>>(material.name, &material));
    materials->SelectQuietly(0);
    effects->Add(New<ValueOption<const Record*>>("-", nullptr));
    for (const Record* type : AllRecords())
        if (type->create && type->IsA(ImageEffect::StaticRecord()))
            effects->Add(New<ValueOption<const Record*>>(std::string(type->name), type));
    effects->SelectQuietly(0);
    isBest = GlobalData::GameSettings->ShaderDetails == ShaderDetailsType::Best;
    OnBuild();
}

void BenchPageController::OnDisabled() {
    if (SettingsManager::IsInstantiated())
        SettingsManager::Instance()->SetShaderDetails(GlobalData::GameSettings->ShaderDetails);
}

void BenchPageController::Say(const std::string& text) { answer->SetText(text); }

// The part with the most corners.
CarElement* BenchPageController::Body() const {
    CarElement* largest = nullptr;
    size_t most = 0;
    if (!builder || !builder->currentCar()) return nullptr;
    for (auto& element : builder->currentCar()->elements) {
        size_t corners = element->sceneObject && element->GetMesh() ? element->GetMesh()->vertices.size() : 0;
        if (corners > most) largest = element.Get(), most = corners;
    }
    return largest;
}

// ---------------------------------------------------------------------------------------------------------------- cars

void BenchPageController::OnBuild() {
    OnClear();
    builder->carConfig = cars->Value<Ptr<CarConfig>>();
    double start = Device::SecondsSinceStart();
    builder->CreateCar();
    Say(Format("{0:0} ms", (Device::SecondsSinceStart() - start) * 1000));
    ShowWheels(isDetailed);
}

void BenchPageController::ShowWheels(bool detailed) {
    isDetailed = detailed;
    builder->ChangeWheelsLod(detailed ? 0 : 1);
}

void BenchPageController::OnWheelDetails() { ShowWheels(!isDetailed); }

void BenchPageController::OnClear() {
    builder->Clear();
    BenchmarkCarPlaceController::Instance()->CleanCarPlace();
    if (guides) guides->Destroy();
    guides = nullptr;
}

void BenchPageController::OnSixCars() {
    OnClear();
    List<Ptr<CarData>> data;
    for (auto& bot : Extensions::Range(GlobalData::Configurations->Bots, 0, 6))
        data.push_back(CarBuilding::ToCarData(*bot));
    auto* place = BenchmarkCarPlaceController::Instance();
    place->Init(data, {});
    Say(Format("{0:0.000} ms", place->CarsCreateTime * 1000));
}

void BenchPageController::OnSpeed(float kilometresPerHour) {
    speed = kilometresPerHour / 3.6f;
    ShowWheels(speed == 0);  // only the simple ones can blur
}

void BenchPageController::OnPaint() {
    CarElement* body = Body();
    if (!body) return;
    Ptr<Mesh> painted = body->GetMesh()->Copy();  // other cars share it
    painted->colors.assign(painted->vertices.size(), Mesh::Pack({1, 0, 1}));
    painted->uv.clear();  // would make it shine
    painted->Changed();
    body->ApplyMesh(painted);
    body->SetMaterials(Material::Load("Scene/Prop"));  // no paint of a car reads these colours
}

void BenchPageController::OnMaterial() {
    CarElement* body = Body();
    if (!body) return;
    builder->currentCar()->SetMaterials();  // its own ones come back
    if (auto* special = materials->Value<const SpecialMaterial*>())
        body->SetMaterials(CarMaterial::Create(builder->currentCar()->carData, special->info)->Material);
}

// What the car's wheels have that the model's haven't.
Vector3 BenchPageController::WheelScale(CarElementType tyre) const {
    const GarageCar& car = *builder->currentCar();
    CarElement* element = car.FindElement(tyre);
    Ptr<Mesh> form = WheelForm(*car.carData, ExternalPartType::tyre, "_lod0_min");
    return element && form ? element->MeshBounds().Size() / form->bounds.Size() : Vector3(1);
}

void BenchPageController::OnRims(float size) {
    const Ptr<GarageCar>& car = builder->currentCar();
    if (!car) return;
    for (const CarWheelsInterpolateInfo& info : CarVisualPresets::InterpolateInfo()) {
        CarElement* part = car->FindElement(info.type);
        if (!part || !part->GetMesh()) continue;
        auto* between = part->sceneObject->Find<InterpolateDiformation>();
        if (!between) {
            const std::string name = info.meshName;
            between = &part->sceneObject->Add<InterpolateDiformation>();
            between->mesh1 = WheelForm(*car->carData, part->PartType(), name + "_min");
            between->mesh2 = WheelForm(*car->carData, part->PartType(), name + "_max");
            between->scaleRange =
                WheelScale(info.isForward ? CarElementType::tyreFL_lod0 : CarElementType::tyreRL_lod0);
        }
        between->deformationRange = size;
    }
}

void BenchPageController::OnMesh() {
    CarElement* body = Body();
    if (!body) return;
    const Ptr<Mesh>& mesh = body->GetMesh();
    Log::Info(MeshReport::Counts(*mesh));
    Log::Info(MeshReport::Values(*mesh));
    std::string bytes = MeshSerializer::WriteMesh(mesh, true);
    body->ApplyMesh(MeshSerializer::ReadMesh(bytes));
    Say(Format("{0}\n{1} KB", MeshReport::Counts(*mesh), bytes.size() / 1024));
}

void BenchPageController::OnPictures() {
    auto* studio = PrerenderCarPlaceController::Instance();
    Ptr<CarData> car = CarUtils::GenerateCar(cars->Value<Ptr<CarConfig>>()->id);
    front->SetTexture(studio->CreateCarRender(car, TextureResolution::_256));
    side->SetTexture(studio->CreateCarRenderSide(car, TextureResolution::_256));
    front->Object().Parent()->SetActive(true);
}

void BenchPageController::OnBoxes() {
    if (!builder->currentCar()) return;
    if (guides) guides->Destroy();
    SceneObject& car = *builder->currentCar()->sceneObject;
    guides = SceneObject::Make("Guides", &car);
    for (auto& element : builder->currentCar()->elements) {
        if (!element->sceneObject || !element->GetMesh()) continue;
        SceneObject& part = *element->sceneObject;
        DrawGizmoUtils::DrawBox(*guides, element->MeshBounds(), part.Position(), part.Rotation(), {0.2f, 1, 0.8f});
    }
    constexpr Vector2 ParkingSpace{2.5f, 5};  // metres
    constexpr Vector3 AboveGround{0, 0.03f, 0};
    DrawGizmoUtils::DrawRect(*guides, car.Position() + AboveGround, ParkingSpace, {0, 0},
                             car.Rotation() * Euler(90, 0, 0));
}

void BenchPageController::OnDetails() {
    isBest = !isBest;
    auto details = isBest ? ShaderDetailsType::Best : ShaderDetailsType::Simple;
    SettingsManager::Instance()->SetShaderDetails(details);
    Say(EnumToText(details));
}

// -------------------------------------------------------------------------------------------------------- other things

void BenchPageController::OnCrate() {
    auto& animator = crate->Get<Animator>();
    animator.SetInteger("State", 1 - animator.GetInteger("State"));
}

void BenchPageController::OnRoad() {
    if (!minimap) minimap = Instantiate(ResourcesManager::Load<Template>("Prefabs/Minimap")).Get<MinimapController>();
    const TrackConfig& track = *roads->Value<Ptr<TrackConfig>>();
    road = New<Trajectory>(TrajectoryInfo{.scene = track.scene, .track = track.road});
    OnRoadPlace(roadPlace);
}

void BenchPageController::OnRoadPlace(float part) {
    roadPlace = part;
    if (!minimap || !road) return;
    minimap->UpdateSegmented(*road, part, 0, 1);
    minimap->SetCameraImidiate();  // it would fly there for seconds
}

void BenchPageController::OnNames() {
    std::string names;
    for (int i = 0; i < 400; ++i) names += NicknameGenerator::GenerateNickname() + "\n";
    Log::Info(names);
    Say(names.substr(0, names.find('\n')));
}

void BenchPageController::OnEffect() {
    if (effect) Destroy(*effect);
    effect = nullptr;
    const Record* type = effects->Value<const Record*>();
    Camera* camera = Camera::Main();
    if (!type || !camera) return;
    effect = dynamic_cast<ImageEffect&>(camera->Object().Add(*type));
    OnEffectStrength(effectStrength);
}

// The first figure of an effect is its strength.
void BenchPageController::OnEffectStrength(float strength) {
    effectStrength = strength;
    if (!effect) return;
    const Record& type = effect->GetRecord();
    for (const Field& field : type.fields) {
        if (field.type->kind != Kind::Float) continue;
        return SetField(field, type.fromTyped(effect.Get()), Borrow(strength));
    }
}

void BenchPageController::OnFrame() {
    std::string seen;
    for (const Touch& touch : Touches::All())
        seen += Format("{0}: {1:0}, {2:0}  ", touch.finger, touch.position.x, touch.position.y);
    touches->SetText(seen);
    if (!builder || !builder->currentCar() || speed == 0) return;

    angle = WheelSpinTest::Turned(angle, Time::Delta() * speed);
    auto& materials = builder->currentCar()->materials;
    auto rim = Cast<CarMaterialRimSpin>(materials[CarMaterialType::rim_spin]);
    auto tyre = Cast<CarMaterialTyreSpin>(materials[CarMaterialType::tyre_spin]);
    if (!rim || !tyre) return;
    rim->SetAngle(angle);
    tyre->SetDist(angle / 360);
    spinStage = WheelSpinTest::StageOfDriving(speed, spinStage);
    rim->SetStage(spinStage);
    tyre->SetStage(spinStage);
}

}  // namespace Game
