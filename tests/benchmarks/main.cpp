#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"

int main(int count, char** arguments) {
    Engine::Log::SetPrinting(false);
    Engine::Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
    Engine::SoundDevice::BeSilent();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
    std::fflush(nullptr);
    std::_Exit(0);  // the graphics driver needs no goodbye
}
