#pragma once

#include <memory>

#include "game/online/BackendService.h"

namespace Game {

// The backend of who plays without a server: in the game's own process, on the main thread, its file beside the
// profile. Who begins anew gets new boards.
class LocalBackend {
public:
    std::string Answer(const std::string& message);
    bool IsInMemory() const { return isInMemory; }  // the file can't be opened: what it would hold ends with the game

private:
    void Open();
    std::unique_ptr<BackendService> service;
    BackendService::Session session;
    std::string file, stamp;
    bool isInMemory = false;
};

}  // namespace Game
