#include "game/start/WayOut.h"

#include <utility>

#include "engine/core/Time.h"

namespace Game {

bool WayOut::IsSoon() const { return Engine::Time::Real() - *start < Soon; }

void WayOut::OnLoad() {
    if (start && !IsSoon()) *this = {};  // it was played well, and loads for another reason
    start.reset();
}

void WayOut::OnProfile(bool fresh) {
    start = Engine::Time::Real();
    isFresh = fresh;
}

void WayOut::OnFault() {
    if (!start) return;  // no profile was there yet: the server's fault, or the installation's
    if (!IsSoon()) {
        *this = {};
        return;
    }
    start.reset();
    ++faults;
    if (isFresh) taken = Kind::NewGame;  // no other profile would help
    ProfileFiles::GiveBack(std::exchange(files, {}));
}

WayOut::Kind WayOut::Offered() const {
    if (faults < 2 || taken == Kind::NewGame) return Kind::None;
    return taken == Kind::None && ProfileFiles::HasBackup() ? Kind::Backup : Kind::NewGame;
}

void WayOut::Take() {
    taken = Offered();
    if (taken == Kind::Backup) files = ProfileFiles::SetMainAside();
    if (taken == Kind::NewGame) files = ProfileFiles::SetAside();
}

}  // namespace Game
