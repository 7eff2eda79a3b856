#pragma once

#include <functional>

#include "game/data/ConfigRaces.h"
#include "game/rules/Challenges.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// One of today's challenges: its goal, what it pays, and why it can't be started.
class RaceChallengeButtonItemContext : public Context {
public:
    Property<std::string> Title;
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsUnlocked, IsComplete;
    Property<std::string> UnlockPoints;  // what it waits for, or that it is done
    Collection<ResourceContext> Prizes;

    std::function<void(RaceChallengeButtonItemContext&)> OnSelect;

    void Initialize(const Ptr<ChallengeConfig>& config);
    void UpdateContext();
    void OnClick();
    const ChallengeConfig& Config() const { return *config; }
    const Challenges::Terms& Terms() const { return terms; }
    TYPE_OF(RaceChallengeButtonItemContext, Context)

private:
    Ptr<ChallengeConfig> config;
    Challenges::Terms terms;
};

}  // namespace Game
