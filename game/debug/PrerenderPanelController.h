#pragma once

#include "engine/ui/DropDown.h"
#include "game/debug/PrerenderEditorController.h"
#include "game/debug/RecordRows.h"
#include "game/ui/DialogController.h"

namespace Game {

class PrerenderPanelContext : public Context {
public:
    Collection<RecordFieldContext> Fields;
    TYPE_OF(PrerenderPanelContext, Context)
};

// What the editor of intro pictures is driven with. It stands above the screens, which rest meanwhile.
class PrerenderPanelController : public DialogController {
public:
    Ref<DropDown> setups, parts;  // which picture; the whole of it, a car or another object

    static void Open();
    void OnSetup();
    void OnPart();
    void OnSpawn();
    void OnRead();  // takes over what was moved in the scene
    Task<> OnPicture();
    void OnSave();
    void OnCopy();  // all set-ups, as the content holds them

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(PrerenderPanelController, DialogController)

private:
    void ShowFields();
    void Show();
    Ref<PrerenderEditorController> editor;
    Ptr<PrerenderPanelContext> context;
};

}  // namespace Game
