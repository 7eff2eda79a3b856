#pragma once

#include <string>

#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"

namespace Game::DialogUtils {

// What to do when the player has less of a resource than a price asks for. None for a resource without an alert.
Hold<DialogController> ShowAlertDialogByCurrency(const std::string& resourceId, int price);
Hold<DialogController> ShowAlertDialogByCurrency(const ResourceItem& price);

}  // namespace Game::DialogUtils
