#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Base of the bars that show a part of a whole. It keeps the value; subclasses draw it.
class ProgressBar : public Component {
public:
    float percent = 0;  // 0..1
    virtual void Fill(const float& percent) { (void)percent; }
    TYPE_OF(ProgressBar, Component)
};

}  // namespace Engine
