#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigProgression.h"

// Figures that several of the menu's panels show.
namespace Game::PanelFigures {

int Held(const std::string& resource);                  // by the player
std::string ColourAmount(const std::string& resource);  // what is held, in the colour of the resource
Ptr<Sprite> Avatar();                                   // the one that the player chose

struct Level {
    int index = 0;
    float progress = 0;  // 0..1 of the way to the next one; full at the last
    float ProgressToNext() const { return progress < 1 ? progress : 0; }  // at the last nothing is left to count
};
Level LevelAt(int experience);

// Shows whole numbers from one to the other, cut towards zero; the last one is exactly `to`. Game time.
Started<> CountUp(Component& owner, int from, int to, float seconds, std::function<void(int)> show);

}  // namespace Game::PanelFigures
