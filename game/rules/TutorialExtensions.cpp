#include "game/rules/TutorialExtensions.h"

namespace Game::TutorialExtensions {

TutorialStage GetNext(TutorialStage stage) {
    using enum TutorialStage;
    for (TutorialStage next : {FIRST_RACE, OPEN_CRATE, CAREER_MISSION})
        if (next > stage) return next;
    return COMPLETED;
}

}  // namespace Game::TutorialExtensions
