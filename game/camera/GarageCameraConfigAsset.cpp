#include "game/camera/GarageCameraConfigAsset.h"

namespace Game {

FIELDS(ValueRestraint, Min, Default, Max)
FIELDS(DistanceRestraint, Default180, Default90, MinDelta, MaxDelta)
FIELDS(GarageCameraConfigItem, (name, Json("n")), fov, rotationAutoSpeed, lookAtOffset, nearClippingPlane,
       farClippingPlane, distanceRestraint, angleXRestraint, angleYRestraint, allowUserRotation, allowUserHeight,
       allowUserPinchZoom, autorotate)
FIELDS(GarageCameraConfigAsset, items, showItemsList)

}  // namespace Game
