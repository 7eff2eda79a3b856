#include "game/car/RaceRun.h"

#include "engine/scene/Component.h"
#include "engine/sound/AudioListener.h"
#include "game/car/BotCar.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"

namespace Game {

namespace {
List<RaceRun*> enabled;  // a menu's scene and that of a race can be loaded at the same time
}

RaceRun* RaceRun::Current() { return enabled.empty() ? nullptr : enabled.back(); }

void RaceRun::Enter() { enabled.push_back(this); }
void RaceRun::Leave() {
    std::erase(enabled, this);
    AudioListener::SetPaused(false);  // it may be left while it is paused
    waiting.clear();
    phase = RacePhase::Init;
}

const List<Ptr<BotCar>>& RaceRun::Rivals() const {
    static const List<Ptr<BotCar>> nobody;
    return nobody;
}

void RaceRun::SetPhase(RacePhase next) {
    waiting.push_back(next);
    if (isTelling) return;
    const Hold<RaceRun> self(this);  // who listens may end the race
    isTelling = true;
    try {
        while (self.IsAlive() && !waiting.empty()) {
            next = waiting.front();
            waiting.erase(waiting.begin());
            if (next == phase) continue;
            phase = next;
            EventManager::DispatchEvent(RacePhaseChangedEvent(phase));
        }
    } catch (...) {  // what was to follow belongs to a race that went wrong
        waiting.clear();
        isTelling = false;
        throw;
    }
    isTelling = false;
}

void RaceRun::Pause() {
    GameTime::Pause();
    AudioListener::SetPaused(true);
}
void RaceRun::Unpause() {
    GameTime::Unpause();
    AudioListener::SetPaused(false);
}

}  // namespace Game
