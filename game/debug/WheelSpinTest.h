#pragma once

namespace Game::WheelSpinTest {

// How blurred a turning wheel looks, 0 to 3: by degrees a second, as its material tells the shader,
int StageOfTurning(float degreesPerSecond);
// and by metres a second; too slow for any: as it was.
int StageOfDriving(float metresPerSecond, int before);
float Turned(float angle, float metres, float radius = 0.35f);  // degrees, below 360

}  // namespace Game::WheelSpinTest
