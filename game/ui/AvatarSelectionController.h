#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/Configurations.h"
#include "game/ui/DialogController.h"

namespace Game {

class AvatarItemController;

// The pictures that stand for a player: flags. Choosing another one closes the dialog.
class AvatarSelectionController : public DialogController {
public:
    Ref<SceneObject> itemsParent;
    Ptr<Template> itemPrefab;

    void ItemHandler(AvatarItemController& item);

    void OnStart() override;
    TYPE_OF(AvatarSelectionController, DialogController)

private:
    Task<> Build();
    void SelectItem(AvatarItemController& item);
    Ref<AvatarItemController> selected;
};

class AvatarItemController : public Component {
public:
    Ref<Image> image;
    Ref<SceneObject> selected;  // the mark

    void Initialize(AvatarSelectionController& dialog, const Ptr<AvatarConfig>& record);
    void Select(bool state) { selected->SetActive(state); }
    void OnClick() { controller->ItemHandler(*this); }
    const Ptr<AvatarConfig>& Source() const { return source; }
    TYPE_OF(AvatarItemController, Component)

private:
    Ptr<AvatarConfig> source;
    Ref<AvatarSelectionController> controller;
};

// A text and a button.
class AvatarAlertController : public DialogController {
public:
    Ref<Label> Text;
    TYPE_OF(AvatarAlertController, DialogController)
};

}  // namespace Game
