#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"

namespace Engine {

class Texture;

// A picture of the UI with its measures. "Ui/panel" and "Sprites/Ui/panel" name the same one. Sprites/slices.json
// lists those that stretch: the borders that keep their size.
class Sprite {
public:
    static Ptr<Sprite> Load(const std::string& name);  // cached; none with a warning when there is no such picture
    static bool Exists(const std::string& name);

    std::string name;
    Vector4 border{0};  // left, top, right, bottom in units
    Vector2 size{0};    // in units
    bool Stretches() const { return border != Vector4(0); }

    struct Picture {
        Ptr<Texture> texture;
        Rect uv;
    };
    const Picture& At(Vector2 pixels);  // as it is drawn in that size
    void ForgetPixels();                // of its file, which another size needs again

private:
    struct Scaled {
        int width, height;
        Picture picture;
    };
    Ptr<Texture> source;
    std::vector<Scaled> scaled;
    unsigned generation = 0;
};

}  // namespace Engine
