#pragma once

namespace Tools {

// What the menu's cars stand in: Models/Stage/Garage.glb and Models/Stage/Lookout.glb.
void MakeStage();

}  // namespace Tools
