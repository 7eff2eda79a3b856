#pragma once

namespace Engine {

// Switches of picture quality that can change at any time. "Screen" is always the full size; the UI is drawn in it.
class Quality {
public:
    struct Size {
        int width, height;
    };
    static Size ScreenSize();
    static bool HasGpu();                      // false: the processor draws, and every read of a texture costs
    static void SetPictureShare(float share);  // of the 3D picture in each direction: 1, 0.7, 0.5
    static float PictureShare();
    static void SetAntialiasing(int samples);  // a pixel of the 3D picture; 0: none
    static int Antialiasing();
    static void SetSmoothEdges(bool on);  // by a pass over the picture, while it has a single sample a pixel
    static bool SmoothsEdges();
    static void SetGrading(bool on);  // the colours of a place's look (Environment::grade)
    static bool Grading();
    static void SetFog(bool on);
    static bool Fog();
    static void SetFrameRate(int cap);  // frames a second; 999: none
    static int FrameRate();
};

}  // namespace Engine
