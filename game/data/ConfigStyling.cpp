#include "game/data/ConfigStyling.h"

namespace Game {

FIELDS(ExternalPartConfig, id, typeId)
FIELDS(PaintConfig, id, color, specColor, type_metall, type_chrome, type_mat, type_add, type_disk, type_glass)
FIELDS(VinylConfig, id, category, wrap, textureName, price, style)
FIELDS(StanceConfig, modelId, id, tyre, clearance, wheelOffsetF, wheelAngleF, wheelWidthF, wheelDropF,
       wheelSteeringDrop, wheelOffsetR, wheelAngleR, wheelWidthR, wheelDropR)
FIELDS(AvatarConfig, name, group, parameters)

}  // namespace Game
