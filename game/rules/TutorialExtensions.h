#pragma once

#include "game/data/DataEnums.h"

namespace Game::TutorialExtensions {

TutorialStage GetNext(TutorialStage stage);  // after the last one there is none: it stays

}  // namespace Game::TutorialExtensions
