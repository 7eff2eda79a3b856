#include "game/frame/Colors.h"

#include "game/frame/ColorUtils.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

Color Colors::GetStageColor(int id) {
    return ColorUtils::HexToColorRGBA(
        ConfigurationsExtensions::GetConstantArray("carStageColor")[static_cast<size_t>(id - 1)]);
}

}  // namespace Game
