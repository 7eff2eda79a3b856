#include "game/ui/UiController.h"

#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/LoadingMemory.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameErrorEvent.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/AudioController.h"
#include "game/ui/ErrorDialogController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/Veil.h"

namespace Game {

FIELDS(UiController, WorldCanvas, AlwaysOverlayCanvas)

void UiController::OnCreated() {
    Singleton::OnCreated();
    Tasks::SetDefaultOwner(this);
    ResourcesManager::InstantiatePrefab(*AlwaysOverlayCanvas, "Ui/SplashScreen");
}

void UiController::OnEnabled() { Listen(EventManager::Instance(), GameErrorEvent::ID, &UiController::OnGameError); }

// ------------------------------------------------------------------------------------------------------ screens

ScreenController& UiController::ShowScreen(ScreenType type, const ScreenData& data, bool keepHistory) {
    auto top = [this] { return screens.back()->Type; };
    bool isOpen = std::any_of(screens.begin(), screens.end(), [type](auto& screen) { return screen->Type == type; });
    if (isOpen || !keepHistory)
        while (!screens.empty() && top() != type && !(screens.size() == 1 && top() == ScreenType::Map))
            DeleteScreen(screens.size() - 1);

    if (!screens.empty() && top() == type) {
        ScreenController& shown = *screens.back();
        // A screen takes the cover away when it comes up. One that is up already, since two ways led to it, does so
        // again.
        bool isRenewed = data.has_value() && shown.Renew(data);
        if (shown.IsInit() && (isRenewed || SplashScreenController::Instance()->IsActive()))
            shown.Object().SetActive(false);
        shown.Object().SetActive(true);
        return shown;
    }
    if (!screens.empty()) screens.back()->Object().SetActive(false);
    SceneObject& made = ResourcesManager::InstantiatePrefab(Object(), "Ui/Screens/{0}", EnumToText(type));
    Ref<ScreenController> screen = Get<ScreenController>(made, EnumToText(type)).Body();
    screens.push_back(screen);
    screen->Type = type;
    screen->Initialize(data);
    LocalizationManager::ClearCache();
    return *screen;
}

void UiController::DeleteScreen(size_t index) {
    if (index >= screens.size()) return;
    Ref<ScreenController> screen = screens[index];
    screens.erase(screens.begin() + static_cast<std::ptrdiff_t>(index));
    if (!screen) return;
    screen->StopAllTasks();
    screen->CancelInvoke();
    screen->Object().SetActive(false);  // what it shows may be gone before this frame ends
    screen->Object().Destroy();
}

void UiController::CloseScreen(ScreenController& screen, bool activateLast) {
    for (size_t i = screens.size(); i-- > 0;) {
        if (screens[i].Get() != &screen) continue;
        DeleteScreen(i);
        if (activateLast && !screens.empty()) screens.back()->Object().SetActive(true);
        return;
    }
}

void UiController::CloseAllScreens() {
    while (!screens.empty()) DeleteScreen(screens.size() - 1);
}

ScreenController* UiController::GetCurrentScreen() const { return screens.empty() ? nullptr : screens.back().Get(); }

std::string UiController::ScreenLine() const {
    if (screens.empty()) return "";
    return "\n" + LocalizationManager::Get("error_info_screen", EnumToText(screens.back()->Type));
}

// ------------------------------------------------------------------------------------------- dialogs and panels

SceneObject& UiController::DialogParent() { return screens.empty() ? Object() : screens.back()->Object(); }

SceneObject& UiController::OpenDialog(const std::string& name, SceneObject& parent) {
    SceneObject& made = ResourcesManager::InstantiatePrefab(parent, "Ui/Dialogs/{0}", name);
    if (made.Find<Image>()) made.Add<Veil>();
    return made;
}
SceneObject& UiController::OpenPanel(const std::string& name, SceneObject& parent) {
    return ResourcesManager::InstantiatePrefab(parent, "Ui/Panels/{0}", name);
}

void UiController::ThrowNoController(const std::string& name, const std::type_info&) {
    throw ResourceError("the template \"" + name + "\" has no controller of the kind that is asked for");
}

void UiController::PlayOpening(const std::string& dialog) {
    bool isAlert = dialog.find("Alerts") != dialog.npos && dialog != "Alerts/AdsAlert";
    if (isAlert || dialog == "CratesInfoMarket" || dialog == "Message")
        PlayClick("UI/3331");
    else if (dialog == "RaceLevelUpUser")
        PlayClick("UI/1420");
    else if (dialog == "Rewards")
        PlayClick("UI/1628");
}

void UiController::PlayClick(const std::string& sound) {
    if (auto* audio = AudioController::Instance()) audio->StartPlay(true, sound, false, 1);
}

Hold<DialogController> UiController::ShowErrorDialog(const std::string& text, const std::string& techInfo) {
    return OpenErrorDialog(text + ScreenLine(), techInfo);
}

Hold<DialogController> UiController::OpenErrorDialog(const std::string& text, const std::string& techInfo) {
    auto dialog = ShowDialog<ErrorDialogController>("Error", *AlwaysOverlayCanvas);
    dialog->Initialize(text, techInfo.empty() ? CurrentStackTrace() : techInfo);
    return dialog;
}

void UiController::OnGameError(const GameErrorEvent& event) { OpenErrorDialog(event.text, event.techInfo); }

Vector2 UiController::GetCanvasRect() const {
    auto* rect = Find<RectTransform>();
    return rect ? rect->Size() : Vector2(0);
}

// ------------------------------------------------------------------------------------------------------- scenes

bool UiController::IsSceneLoaded(const std::string& name) { return Scenes::IsLoaded(name); }

namespace {
Task<> Unload() {
    Scenes::UnloadAllButFirst();
    co_await Until([] { return Scenes::Count() <= 1; });
}
// The old scene lets go of what it held when its last frame ends, and the new one is built in the next frame: between
// the two, so that both together need no more than the larger one.
Task<> Forget() {
    co_await NextFrame();
    Caches::ForgetUnused();
    LoadingMemory::GiveBack();
}
Task<> Load(std::string name) {
    LoadingMemory memory;
    co_await Unload();
    if (SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive())
        CacheManager::Clear();
    Tasks::StartFree(Forget());
    co_await Scenes::Load(name);
    if (Scene* scene = Scenes::Find(name)) Scenes::SetActive(*scene);
    if (GlobalData::GameSettings) SettingsManager::ApplyConditional(*GlobalData::GameSettings, false);
}
}  // namespace

Started<> UiController::LoadScene(const std::string& name) {
    if (name.empty() || Scenes::IsLoaded(name)) return {};
    return Tasks::StartFree(Load(name));
}
Started<> UiController::UnloadScenes() { return Tasks::StartFree(Unload()); }

}  // namespace Game
