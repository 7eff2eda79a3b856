#include "engine/files/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <string_view>

namespace Engine {

namespace {

// With its file, since a server's operator has to find it.
[[noreturn]] void Throw(sqlite3* body, const std::string& what) {
    const char* file = body ? sqlite3_db_filename(body, "main") : nullptr;
    std::string place = file && *file ? std::string(file) + ": " : "";
    throw DatabaseError(place + what + ": " + (body ? sqlite3_errmsg(body) : "no memory"));
}

}  // namespace

Database::Database(const std::string& file) {
    if (sqlite3_open(file.c_str(), &body) != SQLITE_OK) {
        std::string reason = body ? sqlite3_errmsg(body) : "no memory";
        sqlite3_close(body);
        throw DatabaseError(file + ": " + reason);
    }
    sqlite3_busy_timeout(body, 2000);
    try {
        Script("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;");
    } catch (const DatabaseError&) {  // no database at all
        sqlite3_close(body);
        throw;
    }
}

Database::~Database() {
    for (auto& [text, statement] : statements) sqlite3_finalize(statement);
    sqlite3_close(body);
}

bool Database::IsDamaged(const std::string& file) {
    sqlite3* body = nullptr;
    sqlite3_stmt* check = nullptr;
    int result = sqlite3_open_v2(file.c_str(), &body, SQLITE_OPEN_READWRITE, nullptr);
    if (result == SQLITE_OK) result = sqlite3_db_config(body, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    if (result == SQLITE_OK) result = sqlite3_prepare_v2(body, "PRAGMA quick_check(1)", -1, &check, nullptr);
    if (result == SQLITE_OK) result = sqlite3_step(check);
    bool hasFaults =
        result == SQLITE_ROW && std::string_view("ok") != reinterpret_cast<const char*>(sqlite3_column_text(check, 0));
    sqlite3_finalize(check);
    sqlite3_close(body);
    return hasFaults || result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
}

void Database::KeepPrivate(const std::string& file) {
    namespace fs = std::filesystem;
    constexpr fs::perms Own = fs::perms::owner_read | fs::perms::owner_write;
    if (int made = open(file.c_str(), O_CREAT | O_EXCL | O_CLOEXEC, 0600); made >= 0) close(made);
    for (const char* end : {"", "-wal", "-shm"}) {  // new ones get the rights of their database
        std::error_code ignored;
        const fs::perms foreign = fs::status(file + end, ignored).permissions() & fs::perms::others_all;
        if (foreign != fs::perms::none) fs::permissions(file + end, Own, ignored);
    }
}

void Database::Script(const char* text) {
    if (sqlite3_exec(body, text, nullptr, nullptr, nullptr) != SQLITE_OK) Throw(body, text);
}

sqlite3_stmt* Database::Prepare(const char* text) {
    auto known = statements.find(text);
    if (known != statements.end()) return known->second;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(body, text, -1, &statement, nullptr) != SQLITE_OK) Throw(body, text);
    return statements[text] = statement;
}

void Database::Bind(sqlite3_stmt* statement, int place, int64_t value) {
    if (sqlite3_bind_int64(statement, place, value) != SQLITE_OK) Throw(sqlite3_db_handle(statement), "bind");
}
void Database::Bind(sqlite3_stmt* statement, int place, const std::string& value) {
    int length = static_cast<int>(value.size());
    if (sqlite3_bind_text(statement, place, value.data(), length, SQLITE_TRANSIENT) != SQLITE_OK)
        Throw(sqlite3_db_handle(statement), "bind");
}

Database::Rows::~Rows() {
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
}

bool Database::Rows::Next() {
    int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) Throw(sqlite3_db_handle(statement), sqlite3_sql(statement));
    return result == SQLITE_ROW;
}

int64_t Database::Rows::Int(int column) const { return sqlite3_column_int64(statement, column); }
std::string Database::Rows::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement, column))) : std::string();
}

void Database::Step::Commit() {
    database.Run("COMMIT");
    isOver = true;
}
Database::Step::~Step() {
    if (isOver) return;
    try {
        database.Run("ROLLBACK");
    } catch (const DatabaseError&) {
        // SQLite has rolled back by itself.
    }
}

}  // namespace Engine
