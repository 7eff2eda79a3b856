#include "game/ui/PanelFigures.h"

#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::PanelFigures {

int Held(const std::string& resource) { return UserProfileExtensions::GetResource(User(), resource); }

std::string ColourAmount(const std::string& resource) {
    auto& all = GlobalData::Configurations->Resources;
    auto config = First(all, [&](const ResourceConfig& one) { return one.id == resource; });
    int amount = Held(resource);
    return config ? ConfigurationsExtensions::GetColorAmount(*config, amount) : std::to_string(amount);
}

Ptr<Sprite> Avatar() { return ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", Profile().Flag); }

Level LevelAt(int experience) {
    auto& levels = GlobalData::Configurations->Levels;
    auto current = ConfigurationsExtensions::GetConfiguration(levels, experience);
    auto next = ConfigurationsExtensions::GetNextConfiguration(levels, experience);
    if (!current) return {};
    if (next == current) return {current->index, 1};
    float done = static_cast<float>(experience - current->minExp);
    return {current->index, Clamp01(done / static_cast<float>(next->minExp - current->minExp))};
}

Started<> CountUp(Component& owner, int from, int to, float seconds, std::function<void(int)> show) {
    auto step = [from, to, show = std::move(show)](float share) {
        show(static_cast<int>(from + (static_cast<double>(to) - from) * share));
    };
    return CoroutineUtils::Start(CoroutineUtils::DoWithUpdate(seconds, step), &owner);
}

}  // namespace Game::PanelFigures
