#pragma once

#include "engine/draw/Texture.h"
#include "game/frame/Singleton.h"

namespace Game {

struct RaceData;

// Gives a road that has its own surroundings ("Prefabs/ReflectionProbes/<scene>/<road>") what its cars mirror, in place
// of the scene's cube.
class ReflectionProbesController : public Singleton<ReflectionProbesController> {
public:
    void Init(const RaceData& race);
    TYPE_OF(ReflectionProbesController, Component)
};

// A cube for each hour: "Hills" stands for "Cubemaps/HillsDay", "…Evening" and "…Night".
class ReflectionProbe : public Component {
public:
    std::string cubes;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(ReflectionProbe, Component)

private:
    Ptr<Texture> before;
};

}  // namespace Game
