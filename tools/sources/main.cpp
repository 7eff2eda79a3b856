#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "tools/sources/Laws.h"

// Reads the sources below the given folders and tells what the compiler lets pass: lines that break the laws of their
// room, and dialogs that don't exist. Ends with 1 when there is anything to mend.
int main(int count, char** folders) {
    int faults = 0;
    auto tell = [&](const std::string& file, int line, const std::string& text) {
        std::cout << file << ":" << line << ": " << text << "\n";
        ++faults;
    };
    auto isDialog = [](const std::string& name) {
        return std::filesystem::exists("content/Ui/Dialogs/" + name + ".xml");
    };
    for (int i = 1; i < count; ++i)
        for (auto& entry : std::filesystem::recursive_directory_iterator(folders[i])) {
            auto extension = entry.path().extension();
            if (extension != ".cpp" && extension != ".h") continue;
            std::ifstream file(entry.path());
            std::ostringstream text;
            text << file.rdbuf();
            std::string path = entry.path().generic_string();
            for (auto& breach : Tools::CheckLaws(path, text.str())) tell(path, breach.line, breach.reason);
            if (!path.starts_with("game/")) continue;
            for (auto& breach : Tools::CheckDialogs(text.str(), isDialog)) tell(path, breach.line, breach.reason);
        }
    return faults ? 1 : 0;
}
