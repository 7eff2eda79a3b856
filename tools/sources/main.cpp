#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "tools/sources/AwaitScan.h"

// Reads the sources below the given folders and tells what the compiler lets pass: waits that break, and an engine
// that knows the game. Ends with 1 when there is anything to mend.
int main(int count, char** folders) {
    int faults = 0;
    auto tell = [&](const std::filesystem::path& file, int line, const std::string& text) {
        std::cout << file.generic_string() << ":" << line << ": " << text << "\n";
        ++faults;
    };
    for (int i = 1; i < count; ++i)
        for (auto& entry : std::filesystem::recursive_directory_iterator(folders[i])) {
            auto extension = entry.path().extension();
            if (extension != ".cpp" && extension != ".h") continue;
            std::ifstream file(entry.path());
            std::ostringstream text;
            text << file.rdbuf();
            for (auto& fault : Tools::ScanAwaits(text.str())) tell(entry.path(), fault.line, fault.reason);
            if (!entry.path().generic_string().starts_with("engine/")) continue;
            std::istringstream lines(text.str());
            int number = 0;
            for (std::string line; std::getline(lines, line);) {
                ++number;
                if (line.starts_with("#include") && line.find("game/") != line.npos)
                    tell(entry.path(), number, "the engine must not know the game");
            }
        }
    return faults ? 1 : 0;
}
