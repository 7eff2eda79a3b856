#include "game/online/LocalBackend.h"

#include <fstream>

#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "tests/support/Saves.h"

using namespace Game;

namespace {

class OwnBoards : public Saves {
protected:
    static std::string AskAtANewStart(const std::string& message) { return LocalBackend().Answer(message); }
};

}  // namespace

TEST_F(OwnBoards, ADamagedFileIsReplacedByOneThatLasts) {
    const std::string file = GlobalSettings::PATH_DATA + "Boards.db",
                      write = R"({"@type": "SetSlotRequest", "params": {"a": 7}})",
                      read = R"({"@type": "GetSlotRequest", "uid": "", "keys": ["a"]})";
    Log::SetPrinting(false);
    for (size_t at : {0, 100, 4096, 12000}) {
        AskAtANewStart(write);
        EXPECT_NE(AskAtANewStart(read).find("{\"a\":7}"), std::string::npos);
        std::string bytes = *ReadWhole(file);
        ASSERT_GT(bytes.size(), at + 4096);
        std::ofstream(file, std::ios::binary) << bytes.replace(at, 4096, std::string(4096, 'x'));
        EXPECT_NE(AskAtANewStart(read).find("\"params\":{}"), std::string::npos) << at;
        EXPECT_TRUE(std::filesystem::remove(file + ".unreadable")) << at;
    }
    AskAtANewStart(write);
    {
        FullDisk full(0);
        AskAtANewStart(read);
    }
    Log::SetPrinting(true);
    EXPECT_NE(AskAtANewStart(read).find("{\"a\":7}"), std::string::npos) << "a full disk damages nothing";
}

TEST_F(OwnBoards, AreAnsweredWhileTheDiskFillsUp) {
    const std::string read = R"({"@type": "GetSlotRequest", "uid": "", "keys": ["a"]})";
    Log::SetPrinting(false);
    for (rlim_t room = 0; room < 400'000; room += 4096) {
        for (const char* end : {"", "-wal", "-shm"})
            std::filesystem::remove(GlobalSettings::PATH_DATA + "Boards.db" + end);
        FullDisk full(room);
        EXPECT_NO_THROW(AskAtANewStart(read)) << room;
    }
    Log::SetPrinting(true);
}
