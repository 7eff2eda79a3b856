#pragma once

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <string>

#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileFiles.h"
#include "game/frame/Storage.h"
#include "tests/support/DataPlace.h"

// Every write beyond so many bytes fails, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit limit{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before;
};

// A small profile whose states are told apart by a number, in a data folder of its own.
class Saves : public testing::Test {
protected:
    Saves() {
        Game::GlobalData::UserProfile = Engine::New<Game::UserData>();
        Game::User().Cars.push_back(Engine::New<Game::CarData>());
    }
    ~Saves() override { Game::GlobalData::UserProfile = nullptr; }
    bool Save(int wins) {
        Game::Profile().PvpWins = wins;
        return Game::GlobalData::SaveProfile();
    }
    // -1 when there is no usable profile.
    int Load() {
        faults.clear();
        Engine::Ptr<Game::UserData> user = Game::ProfileFiles::Read(faults);
        return user ? user->UserProfileData->PvpWins : -1;
    }

    DataPlace place;
    const std::string& folder = place.path;
    std::string faults;
    const std::string &main = Game::GlobalSettings::PATH_SAVE_PROFILE,
                      &backup = Game::GlobalSettings::PATH_SAVE_PROFILE_BACKUP;
};
