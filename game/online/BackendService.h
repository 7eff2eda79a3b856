#pragma once

#include <functional>
#include <map>

#include "engine/core/DateTime.h"
#include "game/online/BackendBoards.h"

namespace Game {

// Answers the game's messages (NetworkMessages.h), text in and text out, over an SQLite file: in the game's own process
// where no server address is set, behind the websockets of the program "backend", and in tests. One thread.
class BackendService {
public:
    struct Settings {
        std::string file;                               // ":memory:" for one that ends with this object
        std::function<int64_t()> now;                   // Unix seconds; none: by this machine's clock
        BackendBoards::MakeCrowd crowd;                 // none: boards hold real players only
        std::map<std::string, std::string> parameters;  // what "GetGameParamsRequest" may ask for, by full name
        // Others write here than the one whose file it is. Then only boards that the game makes are taken.
        bool isShared = false;
        size_t mostBytes = 200'000'000;  // of entries from one machine in a day; one has 2 KB, with 100 vinyls 18
    };
    explicit BackendService(Settings settings);

    // Of one connection. What others see of a player is his public id; the secret one only logs him in.
    struct Session {
        std::string player = "";   // public id; empty until he has logged in
        std::string address = "";  // of his machine, which may bring only so much a day; empty: any amount
    };
    // Never throws: what is broken, too long or not allowed gets an error reply and changes nothing.
    std::string Answer(const std::string& message, Session& session);

    // Where the file belongs to one player, he needs no login. `stamp` tells his profiles apart: another one begins
    // without the entries of the last.
    Session Owner(const std::string& stamp);

    static constexpr size_t LongestMessage = 64 << 10;  // bytes

private:
    class Desk;
    DateTime Now() const;
    Settings settings;
    Database database;
    BackendBoards boards;
    struct Brought {
        int players = 0;  // new ones
        size_t bytes = 0;
    };
    std::map<std::string, Brought> brought;  // by address, on that day
    DateTime broughtDay;
};

}  // namespace Game
