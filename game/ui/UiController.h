#pragma once

#include "game/frame/Singleton.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

class GameErrorEvent;
class AudioController;

// The UI root, on the main canvas of the base scene: the stack of full screens, dialogs by name, panels, content
// scenes and the error dialog.
class UiController : public Singleton<UiController> {
public:
    Ref<SceneObject> WorldCanvas;          // in the 3D world
    Ref<SceneObject> AlwaysOverlayCanvas;  // above everything: the splash overlay and what must cover it

    // Opens a screen above the others, or goes back to one that is open. Without history the screens above the hub
    // (or above the one that is asked for) are closed first. One that is open already may keep its old data (Renew).
    ScreenController& ShowScreen(ScreenType type, const ScreenData& data = {}, bool keepHistory = true);
    void CloseScreen(ScreenController& screen, bool activateLast);
    void CloseAllScreens();
    ScreenController* GetCurrentScreen() const;  // none when no screen is open
    template <class T>
    T* GetOpenedScreen(ScreenType type) const;

    // The template "Ui/Dialogs/<name>" on the top screen, on a component's object, or on any object.
    template <class T = DialogController>
    Hold<T> ShowDialog(const std::string& name) {
        PlayOpening(name);
        return Get<T>(OpenDialog(name, DialogParent()), name);
    }
    template <class T = DialogController>
    Hold<T> ShowDialog(const std::string& name, Component& parent) {
        return Get<T>(OpenDialog(name, parent.Object()), name);
    }
    template <class T = DialogController>
    Hold<T> ShowDialog(const std::string& name, SceneObject& parent) {
        if (name != "Alerts/AdsAlert") PlayClick("UI/3331");
        return Get<T>(OpenDialog(name, parent), name);
    }
    Hold<DialogController> ShowErrorDialog(const std::string& text, const std::string& techInfo = "");

    template <class T>
    Hold<T> LoadPanel(const std::string& name, SceneObject& parent) {
        return Get<T>(OpenPanel(name, parent), name);
    }
    template <class T>
    Hold<T> LoadPanel(const std::string& name, Component& parent) {
        return LoadPanel<T>(name, parent.Object());
    }

    static bool IsSceneLoaded(const std::string& name);
    // Replaces the content scene. These run as tasks of their own: a caller that is stopped leaves no half-loaded
    // scene.
    static Started<> LoadScene(const std::string& name);
    static Started<> UnloadScenes();

    Vector2 GetCanvasRect() const;   // in canvas units; zero without a canvas
    std::string ScreenLine() const;  // the line that errors add about the open screen, or nothing

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(UiController, Component)

private:
    void DeleteScreen(size_t index);
    void OnGameError(const GameErrorEvent& event);
    Hold<DialogController> OpenErrorDialog(const std::string& text, const std::string& techInfo);
    SceneObject& DialogParent();
    SceneObject& OpenDialog(const std::string& name, SceneObject& parent);
    SceneObject& OpenPanel(const std::string& name, SceneObject& parent);
    void PlayOpening(const std::string& dialog);
    void PlayClick(const std::string& sound);
    template <class T>
    static Hold<T> Get(SceneObject& made, const std::string& name) {
        T* controller = made.Find<T>();
        if (!controller) ThrowNoController(name, typeid(T));
        return controller;
    }
    [[noreturn]] static void ThrowNoController(const std::string& name, const std::type_info& type);

    std::vector<Ref<ScreenController>> screens;  // the last one is on top
};

template <class T>
T* UiController::GetOpenedScreen(ScreenType type) const {
    for (auto& screen : screens)
        if (screen->Type == type) return dynamic_cast<T*>(screen.Get());
    return nullptr;
}

}  // namespace Game
