#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/ProgressBar.h"
#include "game/Game.h"

namespace Game {

// A round one: turns the filled part of an image.
class ProgressBarRadial : public ProgressBar {
public:
    Ref<Image> filler;
    void OnCreated() override { Fill(percent); }
    void Fill(const float& percent) override;
    TYPE_OF(ProgressBarRadial, ProgressBar)
};

// A straight one.
class ProgressBarSimple : public ProgressBar {
public:
    Ref<Image> Filler;
    void OnCreated() override;
    void Fill(const float& percent) override;
    TYPE_OF(ProgressBarSimple, ProgressBar)
};

}  // namespace Game
