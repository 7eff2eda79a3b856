#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"
#include "tests/figures/Figures.h"

// How the game plays, in figures: the next change of a curve or a price can be judged by one command. Names of tables,
// and how many runs each, stand on the command line; without any all are printed.
int main(int count, char** arguments) {
    std::string content = SOURCE_FOLDER "/content", wanted;
    int runs = 0;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(arguments[i], "--content") && i + 1 < count)
            content = arguments[++i];  // of another version, to compare
        else if (!std::strcmp(arguments[i], "--seed") && i + 1 < count)
            Figures::Seed = std::atoi(arguments[++i]);
        else if (int number = std::atoi(arguments[i]))
            runs = number;
        else
            wanted += " " + std::string(arguments[i]);
    }
    Engine::Resources::SetRoots({content, ASSETS_FOLDER});
    Engine::SoundDevice::BeSilent();
    Engine::Log::SetPrinting(false);
    for (auto& table : Figures::Tables())
        if ((wanted.empty() && table.print != Figures::PrintVisit) || wanted.find(table.name) != wanted.npos) {
            std::printf("\n%s: %s\n", table.name, table.what);
            table.print(runs);
            std::fflush(stdout);
        }
    std::_Exit(0);  // the graphics driver needs no goodbye
}
