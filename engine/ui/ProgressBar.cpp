#include "engine/ui/ProgressBar.h"

namespace Engine {

FIELDS(ProgressBar, percent)

}  // namespace Engine
