#pragma once

#include <functional>
#include <unordered_map>

#include "engine/files/Database.h"
#include "game/online/BoardCrowd.h"
#include "game/online/NetworkMessages.h"

namespace Game {

// The leaderboards of a backend. A board is there from its first entry on; made-up players fill it until enough real
// ones are there. Among equal values the older entry goes first, and real players before made-up ones.
class BackendBoards {
public:
    using Entry = ResponseTopPlayers::ResponseTopData;
    using MakeCrowd = std::function<BoardCrowd(const std::string& board)>;  // none: boards hold real players only
    using IsOpen = std::function<bool(const std::string& board)>;           // still takes entries; none: each does
    BackendBoards(Database& database, MakeCrowd makeCrowd, IsOpen isOpen);

    // One entry for each player. A championship's board keeps the lowest value, any other the latest.
    void Update(const std::string& board, const std::string& player, int value, const std::string& light,
                const std::string& heavy);
    static bool KeepsLowest(const std::string& board);
    List<Entry> Top(const std::string& board, bool ascending, int count);
    Entry Find(const std::string& board, const std::string& player, bool ascending);  // place 0: no entry
    std::string Details(const std::string& board, const std::string& player);         // empty when there are none
    void Forget(const std::string& player);

    struct Rival {
        int value;
        std::string light, heavy;
    };
    List<Rival> Near(int leaguePoints, const std::string& but, int count);  // on the last season's board

private:
    struct Board {
        int64_t id = 0;  // 0: isn't stored. It was over before its first entry, or the disk is full
        int real = 0;    // entries
        BoardCrowd crowd;
        struct MadeUp {
            int value, number;
        };
        List<MadeUp> madeUp;  // the lowest first
        bool hasCrowd = false;
        int Better(int value, bool ascending) const;  // made-up players before that value
    };
    Board& Open(const std::string& name);
    bool Read(const std::string& name, Board& board);
    void Fill(Board& board);
    void DropLongTexts();  // of boards that are over: nobody looks at their cars any more
    std::string MadeUpText(const std::string& name, const Board& board, int number, bool isHeavy);

    Database& database;
    MakeCrowd makeCrowd;
    IsOpen isOpen;
    std::unordered_map<std::string, Board> boards;  // those that were asked for
};

}  // namespace Game
