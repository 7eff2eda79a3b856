#pragma once

#include "engine/draw/Camera.h"

namespace Engine {

// For a camera that looks at something slowly: softens the steps of its picture while nothing else does.
class EdgeSmoothing : public MaterialEffect {
public:
    bool IsActive() const override;
    void OnCreated() override;
    TYPE_OF(EdgeSmoothing, MaterialEffect)
};

}  // namespace Engine
