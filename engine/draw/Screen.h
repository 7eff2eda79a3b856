#pragma once

#include "engine/core/Pointers.h"

namespace Engine {

class RenderTexture;

// The picture of the frame, always at the full size of the screen: the 3D picture is stretched over it, then the UI is
// drawn. It can be read back at any time.
class Screen {
public:
    static const Ptr<RenderTexture>& Picture();
    static void CopyToWindow();
    static void SetResting(bool on);  // frames go on and none is drawn, for whoever plays without looking
    static bool IsResting();
    static void Release();
};

}  // namespace Engine
