#pragma once

#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"

// Quests and the presents of the day. Each prize taken brings the player closer to the main crate.
namespace Game::CrateQuests {

Ptr<QuestsConfig> GetConfig(const CrateQuestData& quest);
bool IsDone(const CrateQuestData& quest);
bool IsHopeless(const CrateQuestData& quest);       // it asks for an upgrade, and no such card can rise
TimeSpan GetTimeLeft(const CrateQuestData& quest);  // of a timed one
TimeSpan GetNextQuestTimer();                       // while there are fewer than the most
bool IsListFull();
bool IsListOutdated();  // a quest ran out, or the next one is due

void ValidateQuests(const UserData& user);  // ends the timed one, adds what is due

void ReceivePrize(const Ptr<CrateQuestData>& quest);  // nothing for one that isn't done
void ChooseCarFor(const QuestsConfig& quest);       // the first own car that the quest asks for becomes the active one
void ChooseRaceFor(const QuestsConfig& quest);      // another kind, where the chosen one has no bends or no traffic
std::string GetCardFor(const QuestsConfig& quest);  // one that can rise now, else one that lacks something; or none

TimeSpan GetNextPresentTimer();  // below zero: it waits
bool IsPresentWaiting();
void ClaimPresent();

bool CanClaimMainCrate();
void ClaimMainCrate();

struct CrownCrateProgress {
    int claimable = 0;  // quests, presents and the main crate, when they wait
    int counter = 0, target = 0;
};
CrownCrateProgress GetCrownCrateProgress();  // of the main crate

void RefreshDebug();  // as if the player had been away for two days

}  // namespace Game::CrateQuests
