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
    Listen(EventManager::Instance(), EventTypeConstants::LOCALIZATION_CHANGED, &LocalizeRichText::Refresh);
    Refresh();
}

void LocalizeRichText::Refresh() { label->SetText(LocalizationManager::Get(key)); }

}  // namespace Game
