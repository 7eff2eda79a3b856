#pragma once

#include "engine/core/Task.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "game/online/AdsEvents.h"

// What the developers' pages of several dialogs do.
namespace Game::DebugTools {

bool EnterMode(const std::string& code);  // false: another code
void LeaveMode();

void ListResources(DropDown& resources, InputField& amount);
void AddResource(const DropDown& resources, const InputField& amount);
void RemoveResource(const DropDown& resources, const InputField& amount);

void ShowFullLog();
Task<> ShowAd(AdsType type);  // and tells whether it came to its end
void ClearCaches();

}  // namespace Game::DebugTools
