#include "game/frame/Storage.h"
#include "game/start/WayOut.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "tests/support/Saves.h"

using namespace Game;

namespace {

class WayOuts : public Saves {
protected:
    WayOuts() {
        Loop::Reset();
        Log::SetPrinting(false);
    }
    ~WayOuts() override {
        Loop::Reset();
        Log::SetPrinting(true);
    }
    WayOut::Kind FailsSoonAfterALoad(bool isFresh = false) {
        wayOut.OnLoad();
        wayOut.OnProfile(isFresh);
        Loop::Advance(3);
        wayOut.OnFault();
        return wayOut.Offered();
    }
    int KeptFiles() const {
        auto isKept = [](auto& file) { return file.path().string().find("unreadable") != std::string::npos; };
        return static_cast<int>(std::ranges::count_if(std::filesystem::directory_iterator(folder), isKept));
    }
    WayOut wayOut;
};

}  // namespace

TEST_F(WayOuts, AFaultThatReturnsOffersTheBackupThenANewGame) {
    using enum WayOut::Kind;
    ASSERT_TRUE(Save(1) && Save(2));
    EXPECT_EQ(FailsSoonAfterALoad(), None) << "may have been a slip";
    EXPECT_EQ(FailsSoonAfterALoad(), Backup);
    int64_t number = ProfileFiles::NextNumber();
    auto writeLate = [&] { ProfileFiles::Write(ProfileFiles::ToText(User()), number); };  // a worker, which was slow
    wayOut.Take();
    writeLate();
    EXPECT_EQ(Load(), 1);
    ASSERT_TRUE(Save(3));
    EXPECT_EQ(FailsSoonAfterALoad(), NewGame);
    EXPECT_EQ(Load(), 2) << "the earlier save was no better, so the newest is back";
    wayOut.Take();
    EXPECT_EQ(Load(), -1);
    EXPECT_EQ(KeptFiles(), 2);
    ASSERT_TRUE(Save(4));  // the new game
    number = ProfileFiles::NextNumber();
    EXPECT_EQ(FailsSoonAfterALoad(true), None) << "it isn't the profile";
    writeLate();
    EXPECT_EQ(Load(), 2) << "and the player has his own again";
    EXPECT_EQ(KeptFiles(), 0);
    std::filesystem::remove(main);
    EXPECT_EQ(Load(), 1);
    EXPECT_EQ(FailsSoonAfterALoad(), None) << "nobody is asked to give it up once more";
}

TEST_F(WayOuts, WhoPlaysOnWithWhatHeTookKeepsIt) {
    using enum WayOut::Kind;
    ASSERT_TRUE(Save(1));
    FailsSoonAfterALoad();
    EXPECT_EQ(FailsSoonAfterALoad(), NewGame) << "there is no backup";
    wayOut.Take();
    wayOut.OnLoad();
    wayOut.OnProfile(true);
    ASSERT_TRUE(Save(5));
    Loop::Advance(30);
    wayOut.OnLoad();  // a new configuration, say
    wayOut.OnProfile(false);
    wayOut.OnFault();
    EXPECT_EQ(Load(), 5);
    EXPECT_EQ(FailsSoonAfterALoad(), NewGame);
}

// By a server that sends nonsense, or a damaged installation.
TEST_F(WayOuts, AFaultBeforeAnyProfileWasThereAsksNobodyForHisProgress) {
    ASSERT_TRUE(Save(1) && Save(2));
    for (int i = 0; i < 5; ++i) {
        wayOut.OnLoad();
        Loop::Advance(3);
        wayOut.OnFault();
        EXPECT_EQ(wayOut.Offered(), WayOut::Kind::None);
    }
}

// The game saves soon after each load. Two such saves would replace the backup by what makes the game fail.
TEST_F(WayOuts, TheBackupStaysUntilTheLoadedProfileCanBePlayed) {
    ASSERT_TRUE(Save(1) && Save(2));
    Started<Ptr<UserData>> loaded = Tasks::StartFree(GlobalData::LoadProfileAsync());
    while (!loaded.Done()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Loop::Advance(0.001f);
    }
    ASSERT_TRUE(Save(3) && Save(4));
    std::filesystem::remove(main);
    EXPECT_EQ(Load(), 1);
    Loop::Advance(30);
    ASSERT_TRUE(Save(5) && Save(6));
    std::filesystem::remove(main);
    EXPECT_EQ(Load(), 5);
}
