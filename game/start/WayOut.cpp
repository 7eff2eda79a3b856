#include "game/start/WayOut.h"

#include "engine/core/Time.h"
#include "game/data/ProfileFiles.h"

namespace Game {

void WayOut::OnLoad() { loaded = Engine::Time::Real(); }

void WayOut::OnFault() {
    if (Engine::Time::Real() - loaded < Soon)
        ++faults;
    else
        *this = {};
}

WayOut::Kind WayOut::Offered() const {
    if (faults < 2 || taken == Kind::NewGame) return Kind::None;
    return taken == Kind::None && ProfileFiles::HasBackup() ? Kind::Backup : Kind::NewGame;
}

void WayOut::Take() {
    taken = Offered();
    if (taken == Kind::Backup) ProfileFiles::SetMainAside();
    if (taken == Kind::NewGame) ProfileFiles::SetAside();
}

}  // namespace Game
