#pragma once

#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "game/Game.h"

// Numbers and angles. Degrees unless a line says radians; the ground is the plane of x and z.
namespace Game::MathUtils {

float Round(float input, int digits);  // to decimals; halves to the even neighbour
bool RandomBool(int trueRatio, int falseRatio);
int GetIndexByChance(const List<int>& chances);  // by weight; 0 when there is none

float ClampAngle(float angle);                        // 0..360, where 360 stays
float ClampAngle(float angle, float min, float max);  // then held between the two
// Held within the arc that runs upwards from min to max, which may cross 0. The result may lie above 360; just beyond
// the end of an arc that crosses 0 the angle jumps to its start.
float LimitAngle(float angle, float min, float max);
float GetAngleSigned(Vector3 from, Vector3 to);                  // -180..180, about the up axis
float GetAngleSigned(Vector3 from, Vector3 to, Vector3 normal);  // about the normal
float GetAngle(Vector3 from, Vector3 to1, Vector3 to2);          // radians: the turn on the ground between two targets

float EllipseRadiusAtAngle(float angle, float radiusA, float radiusB);  // A lies at 0 degrees, B at 90
float Gaussian(float x, float mu, float sigma);                         // the density of the normal distribution
float LerpTimeToCosLerpTime(float t);                                   // 0..1, starting and stopping softly
Vector3 TransformPoint(Vector3 position, Quaternion rotation, Vector3 scale, Vector3 offset);
float AdjustCameraFovToScreenRatio(float fieldOfView);  // as wide a view as on the reference screen

}  // namespace Game::MathUtils
