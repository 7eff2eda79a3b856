#pragma once

#include "engine/core/Pointers.h"

namespace Engine {

class RenderTexture;

// The picture of the frame, always at the full size of the screen: the 3D picture is stretched over it, then the UI is
// drawn. It can be read back at any time.
class Screen {
public:
    static const Ptr<RenderTexture>& Picture();
    // Draws only frames whose picture is read. For programs that read few: the others take a fifth of the time.
    static void DrawWhenRead(bool value);
    static bool IsDrawnWhenRead();
    static bool BeginDrawing();  // for the steps of the frame; false: not before somebody reads the picture
    static void CopyToWindow();
};

}  // namespace Engine
