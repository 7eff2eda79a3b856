#pragma once

#include "engine/core/Task.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "game/frame/AdsEvents.h"

// What the developers' pages of several dialogs do.
namespace Game::DebugTools {

bool EnterMode(const std::string& code);  // false: another code
void LeaveMode();

void ListResources(DropDown& resources, InputField& amount);
void AddResource(const std::string& id, int amount);
void RemoveResource(const std::string& id, int amount);

void ShowFullLog();
void EndRace(bool isWon);  // as if the shown car had driven one; the hub pays at once
void SendNotifications();  // three, taken back at once, and one in five seconds
void FalseStart();         // in this race's countdown
void ShowHint();           // above this race
void StartDuel();          // the best car against a made-up rival
void ShowCrownCrates();    // from the first league to the last
void ShowServerId();
void SaveReplay();            // of the race that is on: what the keypad did becomes the replay "recorded" of its road
Task<> ShowAd(AdsType type);  // and tells whether it came to its end
void ClearCaches();

}  // namespace Game::DebugTools
