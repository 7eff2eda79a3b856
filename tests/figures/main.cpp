#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"
#include "tests/figures/Figures.h"

namespace {

int Help() {
    std::puts("figures [--content FOLDER] [--seed NUMBER] TABLE... [how many runs, frames or seconds]\n");
    for (auto& table : Figures::Tables()) std::printf("  %-14s %s\n", table.name, table.what);
    return 2;
}

bool IsNumber(std::string_view text) {
    return !text.empty() && text.size() < 10 && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

// How the game plays, in figures: the next change of a curve or a price can be judged by one command.
int main(int count, char** arguments) {
    std::string content = SOURCE_FOLDER "/content";
    std::vector<Figures::Table> wanted;
    int runs = 0;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(arguments[i], "--content") && i + 1 < count)
            content = arguments[++i];  // of another version, to compare
        else if (!std::strcmp(arguments[i], "--seed") && i + 1 < count && IsNumber(arguments[i + 1]))
            Figures::Seed = std::atoi(arguments[++i]);
        else if (IsNumber(arguments[i]))
            runs = std::atoi(arguments[i]);
        else {
            auto table = std::ranges::find(Figures::Tables(), std::string_view(arguments[i]), &Figures::Table::name);
            if (table == Figures::Tables().end()) return Help();
            wanted.push_back(*table);
        }
    }
    if (wanted.empty()) return Help();
    if (!std::filesystem::is_directory(content))
        return std::fprintf(stderr, "there is no folder %s\n", content.c_str()), 2;
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", true);  // Ctrl-C ends it, where the game would save and go on to its end
    Engine::Resources::SetRoots({content, ASSETS_FOLDER});
    Engine::SoundDevice::BeSilent();
    Engine::Log::SetPrinting(false);
    for (auto& table : wanted) {
        std::printf("\n%s: %s\n", table.name, table.what);
        table.print(runs);
        std::fflush(stdout);
    }
    std::_Exit(0);  // the graphics driver needs no goodbye
}
