#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/core/Ahead.h"
#include "engine/core/Pointers.h"

namespace Engine {

class AudioClip;

// Brings a long sound to the device piece by piece, some seconds before it is heard; other threads read the pieces.
class MusicStream {
public:
    explicit MusicStream(Ptr<AudioClip> clip);
    MusicStream(const MusicStream&) = delete;
    ~MusicStream();  // after the source that it feeds

    bool IsReady() const { return !next.IsAsked() || next.IsDone(); }  // to be played
    void Feed(unsigned source, bool loops);                            // in each frame
    bool IsOver() const { return !next.IsAsked() && free.size() == Pieces; }

private:
    using Piece = std::vector<int16_t>;
    static constexpr size_t Pieces = 4;  // of a second each: a frame that loads a scene takes that long at worst
    void ReadOn(bool loops);
    Ptr<AudioClip> clip;
    std::shared_ptr<struct MusicFile> file;
    Ahead<Piece> next;
    std::array<unsigned, Pieces> buffers{};  // of the device
    std::vector<unsigned> free;              // those that wait for a piece
};

}  // namespace Engine
