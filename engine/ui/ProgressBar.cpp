#include "engine/ui/ProgressBar.h"

namespace Engine {

FIELDS(ProgressBar, (percent, Set<&ProgressBar::Fill>()))

}  // namespace Engine
