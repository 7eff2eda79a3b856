#include "game/ui/AvatarSelectionController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/SeasonAccounts.h"

namespace Game {

FIELDS(AvatarSelectionController, itemsParent, itemPrefab)
FIELDS(AvatarItemController, image, selected)
HANDLERS(AvatarItemController, OnClick)
FIELDS(AvatarAlertController, Text)

static std::string& Flag() { return Profile().Flag; }

void AvatarSelectionController::OnStart() { StartTask(Build()); }

// A few with every frame, so that the dialog opens without a jerk.
Task<> AvatarSelectionController::Build() {
    constexpr int EachFrame = 5;
    itemsParent->DestroyChildren();
    int index = 0;
    for (size_t i = 0; i < GlobalData::Configurations->Avatars.size(); ++i) {
        Ptr<AvatarConfig> record = GlobalData::Configurations->Avatars[i];
        if (record->group != AvatarConfig::FLAG_GROUP) continue;
        auto& item = Instantiate(itemPrefab, itemsParent.Get()).Get<AvatarItemController>();
        item.Initialize(*this, record);
        if (record->name == Flag()) SelectItem(item);
        if (index++ % EachFrame == 0) co_await NextFrame();
    }
}

void AvatarSelectionController::SelectItem(AvatarItemController& item) {
    if (selected) selected->Select(false);
    selected = item;
    item.Select(true);
}

void AvatarSelectionController::ItemHandler(AvatarItemController& item) {
    if (selected.Get() == &item) return;
    SelectItem(item);
    if (Flag() == item.Source()->name) return;
    Flag() = item.Source()->name;
    SeasonAccounts::Renew(User());
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::AVATAR_CHANGED);
    Close(true);
}

void AvatarItemController::Initialize(AvatarSelectionController& dialog, const Ptr<AvatarConfig>& record) {
    controller = dialog;
    source = record;
    image->SetSprite(ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", record->name));
    Select(false);
}

}  // namespace Game
