#include "game/frame/LocalizeRichText.h"

#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"

namespace Game {

FIELDS(LocalizeRichText, (key, Set<&LocalizeRichText::SetKey>()))

void LocalizeRichText::SetKey(const std::string& value) {
    key = value;
    if (label) Refresh();
}

void LocalizeRichText::OnCreated() { label = Find<Label>(); }

void LocalizeRichText::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::LOCALIZATION_CHANGED, {this, &LocalizeRichText::Refresh});
    Refresh();
}

void LocalizeRichText::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::LOCALIZATION_CHANGED, {this, &LocalizeRichText::Refresh});
}

void LocalizeRichText::Refresh() { label->SetText(LocalizationManager::Get(key)); }

}  // namespace Game
