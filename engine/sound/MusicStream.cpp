/*
 * Streams a long sound through a ring of four device buffers, with one read ahead at a time on
 * another thread. The constructor asks for the first piece. Feed then takes back the buffers that
 * were heard, fills a free one with each finished piece, queues it and asks for the next. An empty
 * piece ends this chain.
 */
#include "engine/sound/MusicStream.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <sndfile.h>

#include "engine/sound/AudioClip.h"

namespace Engine {

struct MusicFile {  // of one thread at a time
    explicit MusicFile(std::string path) : path(std::move(path)) {}
    ~MusicFile() { sf_close(file); }
    std::string path;
    SNDFILE* file = nullptr;
};

MusicStream::MusicStream(Ptr<AudioClip> playing)
    : clip(std::move(playing)), file(std::make_shared<MusicFile>(clip->path)) {
    alGenBuffers(Pieces, buffers.data());
    free.assign(buffers.begin(), buffers.end());
    ReadOn(false);
}

MusicStream::~MusicStream() {
    if (alcGetCurrentContext()) alDeleteBuffers(Pieces, buffers.data());
}

void MusicStream::ReadOn(bool loops) {
    // Holds the file by shared pointer, so a read still under way can outlive the stream.
    auto read = [file = file, loops, rate = clip->rate, channels = clip->channels] {
        if (!file->file) {
            SF_INFO info{};
            file->file = sf_open(file->path.c_str(), SFM_READ, &info);
            sf_command(file->file, SFC_SET_CLIPPING, nullptr, SF_TRUE);
        }
        Piece piece(static_cast<size_t>(rate) * channels);
        sf_count_t count = sf_readf_short(file->file, piece.data(), rate);
        // Only a read that gives nothing starts over: of 10.5 seconds the eleventh piece is half
        // full, and the twelfth comes from the beginning.
        if (count == 0 && loops) {
            sf_seek(file->file, 0, SEEK_SET);
            count = sf_readf_short(file->file, piece.data(), rate);
        }
        piece.resize(static_cast<size_t>(count) * channels);
        return piece;
    };
    next = Ahead<Piece>(read);
}

void MusicStream::Feed(unsigned source, bool loops) {
    ALint heard = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &heard);
    // The new element of free receives the name of the buffer that is unqueued.
    for (; heard > 0; --heard) alSourceUnqueueBuffers(source, 1, &free.emplace_back());
    while (!free.empty() && next.IsAsked() && next.IsDone()) {
        Piece piece = next.Take();
        // No further read is asked for, so IsOver can become true once all buffers are back.
        if (piece.empty()) return;  // its end
        alBufferData(free.back(), clip->channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, piece.data(),
                     static_cast<ALsizei>(piece.size() * sizeof piece[0]), clip->rate);
        alSourceQueueBuffers(source, 1, &free.back());
        free.pop_back();
        ReadOn(loops);
    }
}

}  // namespace Engine
