#pragma once

#include <cstdint>

namespace Engine {

// The loop's clocks, in seconds. Game time is scaled and stands still at scale 0; real time goes on.
class Time {
public:
    static float Delta();      // game seconds of this frame; inside a fixed step, the length of the step
    static float RealDelta();  // real seconds of this frame
    static double Game();      // game seconds since the start
    static double Real();      // real seconds since the start, as of the beginning of this frame
    static int64_t FrameCount();

    static float Scale();
    static void SetScale(float scale);        // 0 and more
    static float FixedStep();                 // 0.02 unless changed
    static void SetFixedStep(float seconds);  // above 0
    static float StepShare();                 // how much of the next one has passed in this frame, 0 to 1

private:
    friend class Loop;
    struct State {
        float delta = 0, realDelta = 0, scale = 1, fixedStep = 0.02f;
        double game = 0, real = 0, toStep = 0;
        int64_t frames = 0;
    };
    static State state;
};

}  // namespace Engine
