#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/core/Task.h"
#include "game/data/GlobalSettings.h"

// A data folder of the game that goes with this object. Declare it first: what a fixture ends may still save.
class DataPlace {
public:
    DataPlace() { Game::GlobalSettings::Initialize(path); }
    DataPlace(const DataPlace&) = delete;
    ~DataPlace() {
        Engine::Tasks::FinishThreads();  // one of them may be writing there
        std::filesystem::remove_all(path);
    }

    const std::string path = Make();

private:
    static std::string Make() {
        std::string pattern = testing::TempDir() + "dataXXXXXX";
        return mkdtemp(pattern.data());
    }
};
