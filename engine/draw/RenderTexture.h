#pragma once

#include "engine/draw/Texture.h"

namespace Engine {

// A texture that can be drawn into. With several samples a pixel it is smoothed when it is read.
class RenderTexture : public Texture {
public:
    enum class For { Scenes, Pictures };  // only scenes need a depth buffer
    RenderTexture(int width, int height, int samples = 0, For use = For::Scenes);
    ~RenderTexture() override;
    // From a pool; given back with its Ptr.
    static Ptr<RenderTexture> Temporary(int width, int height, For use, int samples = 0);
    static void ForgetTemporary();  // gives back what the pool and the driver keep of large pictures; takes a moment

    int Samples() const { return samples; }
    void Resize(int width, int height);
    void Clear(Color color);
    const uint8_t* Peek(int y) override;  // what is drawn now
    Ptr<Texture> ReadBack();              // a copy that stays
    void Resolve();                       // before it is read as a texture
    void ForgetSamples();                 // keeps the smoothed picture; no scene can be drawn into it any more

private:
    friend class Target;
    friend class DepthTexture;
    void Create() override;
    void Free();
    int samples;
    For use;
    unsigned frame = 0, depth = 0, sampled = 0, sampledFrame = 0;
};

// How far each pixel of a picture is, 0 near to 1 far, for effects that read it.
class DepthTexture : public Texture {
public:
    void Take(RenderTexture& from);  // as it is drawn now

private:
    void Create() override;
};

// Draws into a texture as long as this lives; afterwards all is as it was before.
class Target {
public:
    explicit Target(RenderTexture& texture);
    Target(const Target&) = delete;
    ~Target();
    static Vector2 Size();  // of what is drawn into now

private:
    RenderTexture& texture;
    int frame, viewport[4];
};

}  // namespace Engine
