#include "engine/input/Touches.h"

#include <algorithm>

namespace Engine {

namespace {

struct Track {
    int64_t source;
    Vector2 before;  // where it was in the last frame
    bool lifted = false;
    TouchPhase last = TouchPhase::Ended;  // how it was lifted; shown in the next frame when it only just began
};
List<Touch> touches;
List<Track> tracks;  // beside the touches

// A finger that was lifted may come down again, as another one, before the frame is over.
size_t Find(int64_t source) {
    auto found = std::find_if(tracks.begin(), tracks.end(),
                              [&](const Track& track) { return track.source == source && !track.lifted; });
    return static_cast<size_t>(found - tracks.begin());
}

int FreeNumber(int lowest) {
    for (int number = lowest; number < Touches::Most; ++number)
        if (std::none_of(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.finger == number; }))
            return number;
    return -1;
}

}  // namespace

const List<Touch>& Touches::All() { return touches; }

int Touches::Held() {
    return static_cast<int>(std::ranges::count_if(tracks, [](const Track& track) { return !track.lifted; }));
}

void Touches::NextFrame() {
    for (size_t i = touches.size(); i-- > 0;) {
        Touch& touch = touches[i];
        Track& track = tracks[i];
        if (touch.phase >= TouchPhase::Ended) {
            touches.erase(touches.begin() + static_cast<std::ptrdiff_t>(i));
            tracks.erase(tracks.begin() + static_cast<std::ptrdiff_t>(i));
            continue;
        }
        touch.phase = track.lifted ? track.last : TouchPhase::Stationary;
        touch.delta = Vector2(0);
        track.before = touch.position;
    }
}

int Touches::Begin(int64_t source, Vector2 position, bool isWheel) {
    constexpr int LowestOfWheel = 8;  // leaves the first numbers to mouse and real fingers
    End(source, true);                // its end was lost
    int number = FreeNumber(isWheel ? LowestOfWheel : 0);
    if (number < 0) return -1;
    touches.push_back({.finger = number, .position = position, .isWheel = isWheel});
    tracks.push_back({.source = source, .before = position});
    return number;
}

int Touches::Move(int64_t source, Vector2 position) {
    size_t i = Find(source);
    if (i == tracks.size()) return -1;
    Touch& touch = touches[i];
    touch.position = position;
    touch.delta = position - tracks[i].before;
    if (touch.phase == TouchPhase::Stationary && touch.delta != Vector2(0)) touch.phase = TouchPhase::Moved;
    return touch.finger;
}

int Touches::End(int64_t source, bool cancelled) {
    size_t i = Find(source);
    if (i == tracks.size()) return -1;
    tracks[i].lifted = true;
    tracks[i].last = cancelled ? TouchPhase::Cancelled : TouchPhase::Ended;
    if (touches[i].phase != TouchPhase::Began) touches[i].phase = tracks[i].last;
    return touches[i].finger;
}

void Touches::CancelAll() {
    for (const Track& track : List<Track>(tracks))
        if (!track.lifted) End(track.source, true);
}

void Touches::Clear() { touches.clear(), tracks.clear(); }

}  // namespace Engine
