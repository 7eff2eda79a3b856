#pragma once

namespace Game {

// Which wheels a car's timed behaviours make spin or smoke, whatever the car does.
enum class ManualWheelSpinType { None, Front, Rear, All };
enum class ManualWheelSmokeType { None, Front, Rear, All };

}  // namespace Game
