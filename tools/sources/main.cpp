#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include "tools/sources/Laws.h"

// Reads the sources below the given folders and tells what the compiler lets pass: lines that break the laws of their
// room, and dialogs that don't exist. Ends with 1 when there is anything to mend.
static bool Check(const std::vector<std::string>& folders) {
    int faults = 0;
    auto tell = [&](const std::string& file, int line, const std::string& text) {
        std::cout << file << ":" << line << ": " << text << "\n";
        ++faults;
    };
    auto isDialog = [](const std::string& name) {
        return std::filesystem::exists("content/Ui/Dialogs/" + name + ".xml");
    };
    for (auto& folder : folders)
        for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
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
    return faults == 0;
}

int main(int count, char** folders) {
    try {
        if (count < 2) throw std::runtime_error("asks for the folders to read");
        return Check({folders + 1, folders + count}) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << "check-sources: " << error.what() << "\n";
        return 1;
    }
}
