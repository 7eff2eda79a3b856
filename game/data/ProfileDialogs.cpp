#include "game/data/ProfileDialogs.h"

namespace Game {

ProfileDialogs Dialogs;

}  // namespace Game
