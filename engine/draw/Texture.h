#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"
#include "engine/core/Type.h"

namespace Engine {

enum class Wrap { Clamp, Repeat, Mirror };
ENUM(Wrap)
enum class Filter { Point, Bilinear, Trilinear };  // the last one also between smaller copies

// The pixels of one picture, as RGBA.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
};

// A picture that shaders read. Pixels are plain 8-bit RGBA, the first row at the bottom; after writing them, Apply
// brings them to the graphics card.
class Texture {
public:
    // By resource name, cached. None with a warning when there is no such picture. Other threads read it until it is
    // needed; only then a broken one tells the file and becomes a magenta square.
    static Ptr<Texture> Load(const std::string& name);
    // Six pictures <name>_px, _nx, _py, _ny, _pz, _nz.
    static Ptr<Texture> LoadCube(const std::string& name);
    static const Ptr<Texture>& White();
    static void ForgetLoaded();  // textures still in use live on

    Texture(int width, int height, Color fill = {0, 0, 0, 0});
    explicit Texture(Pixels pixels);
    Texture(const Texture&) = delete;
    virtual ~Texture();

    std::string name;
    int Width() const { return width; }  // also while it is still being read
    int Height() const { return height; }
    bool IsCube() const { return isCube; }

    Wrap wrap = Wrap::Repeat;
    Filter filter = Filter::Trilinear;
    float anisotropy = 1;  // samples; Apply brings changes of these three to the card too

    uint8_t* Row(int y);                 // to be written; read back first when only the card has the pixels
    virtual const uint8_t* Peek(int y);  // only to be read
    Color GetPixel(int x, int y);
    void SetPixel(int x, int y, Color color);
    void Resize(int width, int height);  // the pixels are lost
    virtual void Forget() {}             // the pixels, if they stand in a file and can be read again
    void Apply();

    void Bind(int unit);  // for whoever draws
    unsigned Id();

protected:
    Texture() = default;
    virtual void Create();
    void SetParameters();
    void ReadFromCard();
    virtual void FinishReading() {}
    void ForgetPixels() { pixels = {}; }
    int width = 0, height = 0;
    bool isCube = false, created = false;
    unsigned id = 0;
    // Of each face of a cube, else the first. Empty when only the card has them.
    std::array<std::vector<uint8_t>, 6> pixels;
    bool isWritten = false;   // to: else the pixels can go once the card has them
    bool hasSmaller = false;  // copies on the card
};

// PNG as bytes, with alpha.
namespace Png {
std::string Encode(Texture& texture);
Ptr<Texture> Decode(const std::string& bytes, const std::string& name);  // any picture format; throws ResourceError
Pixels Read(const std::string& bytes, const std::string& name, bool fromTop = false);  // the same for any thread
void Save(Texture& texture, const std::string& path);  // throws when it can't be written
}  // namespace Png

}  // namespace Engine
