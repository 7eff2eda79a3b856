#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Errors.h"

struct sqlite3;
struct sqlite3_stmt;

namespace Engine {

class DatabaseError : public Error {
    using Error::Error;
};

// An SQLite file. Texts are statements with ? for each value, so that nothing from outside is ever read as SQL:
//     Database::Rows rows = database.Query("SELECT name FROM players WHERE id = ?", id);
//     while (rows.Next()) names.push_back(rows.Text(0));
// A killed process loses nothing that was written; a power cut may lose the last seconds. Beside the file stand two
// more, "-wal" and "-shm": whoever removes one removes all three.
class Database {
public:
    explicit Database(const std::string& file);  // ":memory:" for one that ends with this object
    ~Database();
    Database(const Database&) = delete;
    // Whether a file that is there is broken for good. One that a full disk keeps closed, say, isn't. Changes nothing:
    // a copy that was laid over the file of a killed process is whole again once the old "-wal" is gone.
    static bool IsDamaged(const std::string& file);
    // From now on only the account of this process reads it, also when it was made for everybody to read. Whoever gave
    // it to a group on purpose keeps that. Before it is opened; made when it is missing.
    static void KeepPrivate(const std::string& file);

    // The answer to one statement, until it is destroyed. One at a time for each text.
    class Rows {
    public:
        ~Rows();
        Rows(const Rows&) = delete;
        bool Next();
        int64_t Int(int column) const;
        std::string Text(int column) const;

    private:
        friend Database;
        explicit Rows(sqlite3_stmt* statement) : statement(statement) {}
        sqlite3_stmt* statement;
    };
    template <class... Values>
    Rows Query(const char* text, const Values&... values) {
        sqlite3_stmt* statement = Prepare(text);
        int place = 0;
        (Bind(statement, ++place, values), ...);
        return Rows(statement);
    }
    template <class... Values>
    void Run(const char* text, const Values&... values) {
        Query(text, values...).Next();
    }
    void Script(const char* text);  // several statements without values

    // All that is run while it lives is written together, or nothing, unless Commit is reached.
    class Step {
    public:
        explicit Step(Database& database) : database(database) { database.Run("BEGIN IMMEDIATE"); }
        ~Step();
        Step(const Step&) = delete;
        void Commit();

    private:
        Database& database;
        bool isOver = false;
    };

private:
    sqlite3_stmt* Prepare(const char* text);
    static void Bind(sqlite3_stmt* statement, int place, int64_t value);
    static void Bind(sqlite3_stmt* statement, int place, int value) {
        Bind(statement, place, static_cast<int64_t>(value));
    }
    static void Bind(sqlite3_stmt* statement, int place, const std::string& value);

    sqlite3* body = nullptr;
    std::map<std::string, sqlite3_stmt*, std::less<>> statements;
};

}  // namespace Engine
