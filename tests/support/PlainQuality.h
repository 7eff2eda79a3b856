#pragma once

#include "engine/draw/Quality.h"

// For who counts pixels: the settings of a game that ran before still hold.
inline void SetPlainQuality() {
    Engine::Quality::SetPictureShare(1);
    Engine::Quality::SetAntialiasing(0);
    Engine::Quality::SetSmoothEdges(false);
    Engine::Quality::SetGrading(true);
    Engine::Quality::SetFog(true);
}
