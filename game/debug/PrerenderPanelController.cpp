#include "game/debug/PrerenderPanelController.h"

#include "engine/core/Json.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/ScreenshotUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(PrerenderPanelContext, Fields)
FIELDS(PrerenderPanelController, setups, parts)
HANDLERS(PrerenderPanelController, OnSetup, OnPart, OnSpawn, OnRead, OnPicture, OnSave, OnCopy)

static constexpr Vector2 BesideThePanel{-0.35f, 0};

void PrerenderPanelController::Open() {
    auto* ui = UiController::Instance();
    ui->ShowDialog<PrerenderPanelController>("PrerenderEditor", *ui->AlwaysOverlayCanvas);
}

void PrerenderPanelController::OnCreated() {
    context = ContextOf<PrerenderPanelContext>(Object());
    SceneObject& place = Instantiate(ResourcesManager::Load<Template>("Prefabs/PrerenderSpawners/Editor"));
    editor = place.Get<PrerenderEditorController>();
    editor->Activate();
    for (auto& setup : editor->assetTemporary.prerenders) setups->Add(setup.names.front());
    OnSetup();
}

void PrerenderPanelController::OnDestroyed() {
    if (editor) editor->Object().DestroyNow();
}

void PrerenderPanelController::OnSetup() {
    editor->prerenderEditIndex = setups->Index();
    parts->Clear();
    parts->Add(LocalizationManager::Get("prerender_whole"));
    for (int i = 0; i < editor->Edited().transforms.Count(); ++i)
        parts->Add(LocalizationManager::Get("prerender_car", i + 1));
    for (int i = 0; i < editor->Edited().templates.Count(); ++i)
        parts->Add(LocalizationManager::Get("prerender_object", i + 1));
    OnSpawn();
    ShowFields();
}

void PrerenderPanelController::OnPart() { ShowFields(); }

void PrerenderPanelController::ShowFields() {
    auto changed = [this] { Show(); };
    PrerenderSpawnerData& setup = editor->Edited();
    int car = parts->Index() - 1, object = car - setup.transforms.Count();
    if (car < 0)
        RecordRows::Fill(context->Fields, setup, changed);
    else if (object < 0)
        RecordRows::Fill(context->Fields, setup.transforms[car], changed);
    else
        RecordRows::Fill(context->Fields, setup.templates[object], changed);
}

// Wheels and lights are built with the car, so it comes anew.
void PrerenderPanelController::Show() { OnSpawn(); }

void PrerenderPanelController::OnSpawn() {
    PrerenderSpawnerData& setup = editor->Edited();
    List<std::string> bots;
    for (auto& bot : GlobalData::Configurations->Bots)
        if (bots.Count() + 1 < setup.transforms.Count()) bots.push_back(bot->id);
    Ptr<CarData> player = UserProfileExtensions::GetActiveCar(User());
    editor->SpawnObjects(*RaceGenerators::GenerateDebugRace("", player, bots), setup);
    if (parts->Index() == 0) editor->UpdateCamera(setup);  // who edits a car may have flown up to it
    editor->prerender->camera->shift = BesideThePanel;
}

void PrerenderPanelController::OnRead() {
    editor->UpdateData(editor->Edited());
    ShowFields();
}

Task<> PrerenderPanelController::OnPicture() {
    co_await NextFrame();
    const Ref<Camera>& camera = editor->prerender->camera;
    camera->shift = {};
    editor->ShowScreenshot(ScreenshotUtils::GetImage(camera));
    camera->shift = BesideThePanel;
}

void PrerenderPanelController::OnSave() { editor->SaveData(); }
void PrerenderPanelController::OnCopy() { Device::SetClipboard(ToJson(editor->assetTemporary, JsonStyle::Indented)); }

}  // namespace Game
