#include "game/online/BackendBoards.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"

namespace Game {

namespace {

constexpr const char* BoardTables = R"(
    CREATE TABLE IF NOT EXISTS boards (id INTEGER PRIMARY KEY, name TEXT UNIQUE NOT NULL, crowd TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS entries (
        id INTEGER PRIMARY KEY, board INTEGER NOT NULL, player TEXT NOT NULL, value INTEGER NOT NULL,
        light TEXT NOT NULL, UNIQUE (board, player));
    CREATE INDEX IF NOT EXISTS places ON entries (board, value);
    CREATE INDEX IF NOT EXISTS players_entries ON entries (player);
    -- Apart: a list reads a hundred entries and none of these long texts.
    CREATE TABLE IF NOT EXISTS details (entry INTEGER PRIMARY KEY, heavy TEXT NOT NULL);
    -- What was shown of made-up players. Another configuration would make it anew, and differently.
    CREATE TABLE IF NOT EXISTS made_up (
        board INTEGER, number INTEGER, is_heavy INTEGER, text TEXT NOT NULL, PRIMARY KEY (board, number, is_heavy))
        WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS tidied (board INTEGER PRIMARY KEY);  -- without their long texts
)";

constexpr std::string_view MadeUpPrefix = "made-up-";
int MadeUpNumber(const std::string& player) {  // -1 for a real one
    if (!player.starts_with(MadeUpPrefix)) return -1;
    try {
        return ParseInt(std::string_view(player).substr(MadeUpPrefix.size()));
    } catch (const FormatError&) {
        return -1;
    }
}

// Boards are shown even when nothing can be written.
template <class F>
void Try(F&& write) {
    try {
        write();
    } catch (const DatabaseError& fault) {
        Log::Warning(std::string("[BackendBoards] ") + fault.what());
    }
}

}  // namespace

BackendBoards::BackendBoards(Database& database, MakeCrowd makeCrowd, IsOpen isOpen)
    : database(database),
      makeCrowd(std::move(makeCrowd)),
      isOpen(isOpen ? std::move(isOpen) : [](auto&) { return true; }) {
    database.Script(BoardTables);
}

bool BackendBoards::KeepsLowest(const std::string& board) { return board.starts_with("ch_daily_"); }

BackendBoards::Board& BackendBoards::Open(const std::string& name) {
    constexpr size_t Most = 1000;
    if (auto known = boards.find(name); known != boards.end() && known->second.id) return known->second;
    if (boards.size() >= Most) boards.clear();  // old days and seasons

    Board& board = boards[name];
    if (Read(name, board) || !isOpen(name)) return board;
    if (makeCrowd && !board.hasCrowd) {
        board.crowd = makeCrowd(name);
        board.hasCrowd = true;
        Fill(board);
    }
    std::string crowd = board.hasCrowd ? ToJson(board.crowd) : "";
    Try([&] {
        database.Run("INSERT INTO boards (name, crowd) VALUES (?, ?)", name, crowd);
        Read(name, board);
        DropLongTexts();
    });
    return board;
}

bool BackendBoards::Read(const std::string& name, Board& board) {
    int64_t id = 0;
    std::string crowd;
    {
        Database::Rows row = database.Query("SELECT id, crowd FROM boards WHERE name = ?", name);
        if (!row.Next()) return false;
        id = row.Int(0);
        crowd = row.Text(1);
    }
    board.hasCrowd = !crowd.empty();
    if (board.hasCrowd) FromJson(crowd, board.crowd);
    {
        Database::Rows row = database.Query("SELECT COUNT(*) FROM entries WHERE board = ?", id);
        row.Next();
        board.real = static_cast<int>(row.Int(0));
    }
    Fill(board);
    board.id = id;
    return true;
}

void BackendBoards::DropLongTexts() {
    List<int64_t> over;
    {
        Database::Rows rows = database.Query("SELECT id, name FROM boards WHERE id NOT IN (SELECT board FROM tidied)");
        while (rows.Next())
            if (!isOpen(rows.Text(1))) over.push_back(rows.Int(0));
    }
    for (int64_t board : over) {
        Database::Step step(database);
        database.Run("DELETE FROM details WHERE entry IN (SELECT id FROM entries WHERE board = ?)", board);
        database.Run("DELETE FROM made_up WHERE board = ?", board);
        database.Run("INSERT INTO tidied VALUES (?)", board);
        step.Commit();
    }
}

void BackendBoards::Fill(Board& board) {
    board.madeUp.clear();
    if (!board.hasCrowd) return;
    for (int i = 0; i < BoardCrowd::Size - board.real; ++i) board.madeUp.push_back({board.crowd.Value(i), i});
    std::ranges::sort(board.madeUp,
                      [](auto& a, auto& b) { return a.value != b.value ? a.value < b.value : a.number < b.number; });
}

int BackendBoards::Board::Better(int value, bool ascending) const {
    auto below = std::ranges::lower_bound(madeUp, value, {}, &MadeUp::value);
    auto above = std::ranges::upper_bound(madeUp, value, {}, &MadeUp::value);
    return static_cast<int>(ascending ? below - madeUp.begin() : madeUp.end() - above);
}

void BackendBoards::Update(const std::string& name, const std::string& player, int value, const std::string& light,
                           const std::string& heavy) {
    Board& board = Open(name);
    if (!board.id) throw DatabaseError("the board " + name + " can't be kept");
    int64_t entry = 0, stored = 0;
    {
        Database::Rows row =
            database.Query("SELECT id, value FROM entries WHERE board = ? AND player = ?", board.id, player);
        if (row.Next()) entry = row.Int(0), stored = row.Int(1);
    }
    if (entry && KeepsLowest(name) && stored <= value) return;

    Database::Step step(database);
    // A new value is a new entry: who reached it first stays before those who follow.
    if (entry && stored != value) database.Run("DELETE FROM entries WHERE id = ?", entry);
    if (entry) database.Run("DELETE FROM details WHERE entry = ?", entry);
    if (entry && stored == value)
        database.Run("UPDATE entries SET light = ? WHERE id = ?", light, entry);
    else
        database.Run("INSERT INTO entries (board, player, value, light) VALUES (?, ?, ?, ?)", board.id, player, value,
                     light);
    if (!heavy.empty())
        database.Run("INSERT INTO details (entry, heavy) SELECT id, ? FROM entries WHERE board = ? AND player = ?",
                     heavy, board.id, player);
    step.Commit();
    if (entry) return;
    ++board.real;
    if (board.hasCrowd && board.real <= BoardCrowd::Size) Fill(board);
}

List<BackendBoards::Entry> BackendBoards::Top(const std::string& name, bool ascending, int count) {
    Board& board = Open(name);
    // Of what is over the game only asks for a player's own place. The texts of its made-up players are gone, and a
    // hundred new ones for each question would keep everybody waiting.
    if (!isOpen(name)) count = std::min(count, 1);
    List<Entry> real;
    {
        Database::Rows rows = database.Query(
            ascending ? "SELECT player, value, light FROM entries WHERE board = ? ORDER BY value, id LIMIT ?"
                      : "SELECT player, value, light FROM entries WHERE board = ? ORDER BY value DESC, id LIMIT ?",
            board.id, count);
        while (rows.Next())
            real.push_back({.uid = rows.Text(0), .value = static_cast<int>(rows.Int(1)), .light_data = rows.Text(2)});
    }
    List<Entry> top;
    int nextReal = 0, nextMadeUp = 0, madeUpCount = board.madeUp.Count();
    auto madeUp = [&](int i) { return board.madeUp[ascending ? i : madeUpCount - 1 - i]; };
    while (top.Count() < count && (nextReal < real.Count() || nextMadeUp < madeUpCount)) {
        bool isReal = nextReal < real.Count();
        if (isReal && nextMadeUp < madeUpCount) {
            int own = real[nextReal].value, other = madeUp(nextMadeUp).value;
            isReal = ascending ? own <= other : own >= other;
        }
        if (isReal)
            top.push_back(std::move(real[nextReal++]));
        else {
            auto [value, number] = madeUp(nextMadeUp++);
            top.push_back({.uid = std::string(MadeUpPrefix) + std::to_string(number),
                           .value = value,
                           .light_data = MadeUpText(name, board, number, false)});
        }
        top.back().place = top.Count();
    }
    return top;
}

BackendBoards::Entry BackendBoards::Find(const std::string& name, const std::string& player, bool ascending) {
    Board& board = Open(name);
    Entry entry{.uid = player};
    int64_t id = 0;
    {
        Database::Rows row =
            database.Query("SELECT id, value, light FROM entries WHERE board = ? AND player = ?", board.id, player);
        if (!row.Next()) return entry;
        id = row.Int(0);
        entry.value = static_cast<int>(row.Int(1));
        entry.light_data = row.Text(2);
    }
    Database::Rows before =
        database.Query(ascending ? "SELECT (SELECT COUNT(*) FROM entries WHERE board = ?1 AND value < ?2) + "
                                   "(SELECT COUNT(*) FROM entries WHERE board = ?1 AND value = ?2 AND id < ?3)"
                                 : "SELECT (SELECT COUNT(*) FROM entries WHERE board = ?1 AND value > ?2) + "
                                   "(SELECT COUNT(*) FROM entries WHERE board = ?1 AND value = ?2 AND id < ?3)",
                       board.id, entry.value, id);
    before.Next();
    entry.place = static_cast<int>(before.Int(0)) + board.Better(entry.value, ascending) + 1;
    return entry;
}

std::string BackendBoards::Details(const std::string& name, const std::string& player) {
    Board& board = Open(name);
    int number = MadeUpNumber(player);
    if (number >= 0) return board.hasCrowd && number < BoardCrowd::Size ? MadeUpText(name, board, number, true) : "";
    Database::Rows row = database.Query(
        "SELECT heavy FROM details JOIN entries ON entries.id = details.entry WHERE board = ? AND player = ?", board.id,
        player);
    return row.Next() ? row.Text(0) : "";
}

std::string BackendBoards::MadeUpText(const std::string& name, const Board& board, int number, bool isHeavy) {
    {
        Database::Rows row = database.Query("SELECT text FROM made_up WHERE board = ? AND number = ? AND is_heavy = ?",
                                            board.id, number, static_cast<int>(isHeavy));
        if (row.Next()) return row.Text(0);
    }
    std::string text = isHeavy ? board.crowd.Details(name, number) : board.crowd.Row(name, number);
    if (board.id && isOpen(name))
        Try([&] {
            // Details only of those whom a list has shown: with a thousand for each board anybody could fill the disk.
            database.Run(
                "INSERT INTO made_up SELECT ?1, ?2, ?3, ?4 WHERE ?3 = 0 OR "
                "EXISTS (SELECT 1 FROM made_up WHERE board = ?1 AND number = ?2 AND is_heavy = 0)",
                board.id, number, static_cast<int>(isHeavy), text);
        });
    return text;
}

void BackendBoards::Forget(const std::string& player) {
    Database::Step step(database);
    database.Run("DELETE FROM details WHERE entry IN (SELECT id FROM entries WHERE player = ?)", player);
    database.Run("DELETE FROM entries WHERE player = ?", player);
    step.Commit();
    boards.clear();
}

List<BackendBoards::Rival> BackendBoards::Near(int leaguePoints, const std::string& but, int count) {
    List<Rival> rivals;
    std::string name;
    {
        // By the season's number: who is late may have opened the board of an earlier one. A later one than today's is
        // there when this machine's clock was ahead.
        Database::Rows rows = database.Query(
            "SELECT name FROM boards WHERE name LIKE 'league\\_points\\_season\\_%' ESCAPE '\\' "
            "ORDER BY LENGTH(name) DESC, name DESC");
        while (name.empty() && rows.Next())
            if (isOpen(rows.Text(0))) name = rows.Text(0);
    }
    if (name.empty()) return rivals;
    Board& board = Open(name);
    for (const char* side : {"SELECT value, light, heavy FROM entries JOIN details ON details.entry = entries.id "
                             "WHERE board = ? AND player <> ? AND value >= ? ORDER BY value LIMIT ?",
                             "SELECT value, light, heavy FROM entries JOIN details ON details.entry = entries.id "
                             "WHERE board = ? AND player <> ? AND value < ? ORDER BY value DESC LIMIT ?"}) {
        Database::Rows rows = database.Query(side, board.id, but, leaguePoints, count);
        while (rows.Next()) rivals.push_back({static_cast<int>(rows.Int(0)), rows.Text(1), rows.Text(2)});
    }
    auto distance = [&](const Rival& rival) { return std::abs(int64_t{rival.value} - leaguePoints); };
    std::ranges::stable_sort(rivals, {}, distance);
    if (rivals.Count() > count) rivals.resize(static_cast<size_t>(count));
    return rivals;
}

}  // namespace Game
