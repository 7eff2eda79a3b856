#include "engine/files/Database.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

using Engine::Database;

// Else nothing could be written any more until the next start.
TEST(DatabaseTests, AStepThatCantBeWrittenLeavesRoomForTheNext) {
    Database database(":memory:");
    database.Script(
        "PRAGMA foreign_keys = ON; CREATE TABLE players (id INTEGER PRIMARY KEY);"
        "CREATE TABLE entries (player INTEGER REFERENCES players DEFERRABLE INITIALLY DEFERRED);");
    for (int player : {1, 2}) {
        Database::Step step(database);
        if (player == 2) database.Run("INSERT INTO players VALUES (?)", player);
        database.Run("INSERT INTO entries VALUES (?)", player);
        if (player == 1)
            EXPECT_THROW(step.Commit(), Engine::DatabaseError) << "there is no such player";
        else
            step.Commit();
    }
    auto rows = database.Query("SELECT sum(player) FROM entries");
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.Int(0), 2);
}

// The server's operator has to find it.
TEST(DatabaseTests, ABrokenFileIsNamed) {
    const std::string file = testing::TempDir() + "broken.db";
    std::filesystem::remove(file);
    {
        Database database(file);
        database.Script("CREATE TABLE players (id INTEGER PRIMARY KEY); INSERT INTO players VALUES (1);");
    }
    for (int at : {100, 0}) {
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(at) << std::string(400, 'x');
        try {
            Database(file).Run("SELECT * FROM players");
            ADD_FAILURE() << at;
        } catch (const Engine::DatabaseError& fault) {
            EXPECT_THAT(std::string(fault.what()), testing::HasSubstr(file)) << at;
        }
    }
    std::filesystem::remove(file);
}

// What players sign in with lies in a server's database, and others have accounts there.
TEST(DatabaseTests, APrivateFileIsForItsOwnerAlone) {
    namespace fs = std::filesystem;
    const std::string file = testing::TempDir() + "private.db";
    const std::string all[] = {file, file + "-wal", file + "-shm"};
    auto expect = [&](int rights) {
        for (auto& one : all) EXPECT_EQ(static_cast<int>(fs::status(one).permissions()), rights) << one;
    };
    for (int rights : {0640, 0644}) {  // a group was chosen on purpose, everybody never was
        for (auto& one : all) {        // a killed process leaves them all
            std::ofstream(one).close();
            fs::permissions(one, static_cast<fs::perms>(rights));
        }
        Database::KeepPrivate(file);
        expect(rights == 0640 ? 0640 : 0600);
    }
    for (auto& one : all) fs::remove(one);
    Database::KeepPrivate(file);
    {
        Database database(file);
        database.Script("CREATE TABLE players (id INTEGER PRIMARY KEY)");
        expect(0600);
    }
    fs::remove(file);
}

// Its "-wal" stays when a process is killed, and is read as the copy's own.
TEST(DatabaseTests, ACopyBesideAnotherFilesRestIsNoticedAndStaysWhole) {
    const std::string killed = testing::TempDir() + "killed.db", copy = testing::TempDir() + "copy.db";
    auto removeAll = [&] {
        for (const std::string& file : {killed, copy})
            for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    };
    removeAll();
    {
        Database database(killed);
        database.Script("CREATE TABLE players (name TEXT UNIQUE)");
        auto add = [&](int player) { database.Run("INSERT INTO players VALUES (?)", std::to_string(player * 7919)); };
        for (int player = 0; player < 500; ++player) add(player);
        database.Run("VACUUM INTO ?", copy);
        for (int player = 500; player < 1500; ++player) add(player);
        std::filesystem::copy_file(killed + "-wal", copy + "-wal");
    }
    EXPECT_TRUE(Database::IsDamaged(copy));
    for (const char* end : {"-wal", "-shm"}) std::filesystem::remove(copy + end);
    EXPECT_FALSE(Database::IsDamaged(copy));
    removeAll();
}
