#include "game/rules/ProfileDialogs.h"

namespace Game {

ProfileDialogs Dialogs;

}  // namespace Game
