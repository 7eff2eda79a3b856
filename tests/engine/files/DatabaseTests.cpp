#include "engine/files/Database.h"

#include <gtest/gtest.h>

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
