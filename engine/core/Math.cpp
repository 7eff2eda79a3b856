#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

namespace Engine {

float Clamp(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
int Clamp(int value, int low, int high) { return value < low ? low : value > high ? high : value; }
float Clamp01(float value) { return Clamp(value, 0.f, 1.f); }
float Lerp(float from, float to, float t) { return from + (to - from) * Clamp01(t); }
float InverseLerp(float from, float to, float value) { return from == to ? 0 : Clamp01((value - from) / (to - from)); }
float Repeat(float value, float length) { return Clamp(value - std::floor(value / length) * length, 0.f, length); }
float DeltaAngle(float from, float to) {
    float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}
float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }
float Sign(float value) { return value >= 0 ? 1.f : -1.f; }
float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + Sign(to - from) * step;
}
float MoveTowardsAngle(float from, float to, float step) {
    float delta = DeltaAngle(from, to);
    return -step < delta && delta < step ? to : MoveTowards(from, from + delta, step);
}
float PingPong(float value, float length) { return length - std::abs(Repeat(value, length * 2) - length); }
int RoundToInt(float value) { return static_cast<int>(std::nearbyint(value)); }

Vector3 Lerp(Vector3 from, Vector3 to, float t) { return from + (to - from) * Clamp01(t); }
Vector2 Lerp(Vector2 from, Vector2 to, float t) { return from + (to - from) * Clamp01(t); }
Color Lerp(Color from, Color to, float t) {
    return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}
Vector3 MoveTowards(Vector3 from, Vector3 to, float step) {
    Vector3 way = to - from;
    float length = Length(way);
    return length <= step || length == 0 ? to : from + way / length * step;
}
float Length(Vector3 v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); }
float Length(Vector2 v) { return std::sqrt(v.x * v.x + v.y * v.y); }
Vector3 Normalized(Vector3 v) {
    float length = Length(v);
    return length > 1e-5f ? v / length : Vector3(0);
}
float Distance(Vector3 a, Vector3 b) { return Length(a - b); }
float Distance(Vector2 a, Vector2 b) { return Length(a - b); }
float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vector3 Cross(Vector3 a, Vector3 b) { return glm::cross(a, b); }
float Angle(Vector3 a, Vector3 b) {
    float lengths = Length(a) * Length(b);
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1.f, 1.f)) * RadiansToDegrees;
}

Quaternion AngleAxis(float degrees, Vector3 axis) {
    return glm::angleAxis(degrees * DegreesToRadians, Normalized(axis));
}
Quaternion Euler(float x, float y, float z) { return AngleAxis(y, Up) * AngleAxis(x, Right) * AngleAxis(z, Forward); }
Quaternion Euler(Vector3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
Vector3 ToEuler(Quaternion q) {
    // Read off the matrix of Ry * Rx * Rz.
    float sinX = Clamp(2 * (q.w * q.x - q.y * q.z), -1.f, 1.f);
    Vector3 angles;
    if (std::abs(sinX) > 0.99999f) {  // straight up or down: all the turn is given to y
        angles = {sinX > 0 ? 90.f : -90.f, 2 * std::atan2(q.y, q.w) * RadiansToDegrees, 0};
    } else {
        angles = {std::asin(sinX) * RadiansToDegrees,
                  std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y)) * RadiansToDegrees,
                  std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z)) * RadiansToDegrees};
    }
    for (int i = 0; i < 3; ++i) {
        if (std::abs(angles[i]) < 1e-5f) angles[i] = 0;
        if (angles[i] < 0) angles[i] += 360;
    }
    return angles;
}
Quaternion LookRotation(Vector3 direction, Vector3 up) {
    Vector3 z = Normalized(direction);
    if (z == Vector3(0)) return NoRotation;
    Vector3 x = Normalized(Cross(up, z));
    if (x == Vector3(0)) x = Normalized(Cross(std::abs(z.y) > .9f ? Forward * -Sign(z.y) : Up, z));
    return glm::normalize(glm::quat_cast(glm::mat3(x, Cross(z, x), z)));
}
Quaternion Slerp(Quaternion from, Quaternion to, float t) { return glm::slerp(from, to, Clamp01(t)); }
Quaternion LerpRotation(Quaternion from, Quaternion to, float t) {
    if (glm::dot(from, to) < 0) to = -to;
    return glm::normalize(from * (1 - Clamp01(t)) + to * Clamp01(t));
}
float Angle(Quaternion a, Quaternion b) {
    float dot = std::min(std::abs(glm::dot(a, b)), 1.f);
    return dot > 0.999999f ? 0 : 2 * std::acos(dot) * RadiansToDegrees;
}
Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees) {
    float angle = Angle(from, to);
    return angle == 0 ? to : Slerp(from, to, degrees / angle);
}
Quaternion Inverse(Quaternion rotation) { return glm::inverse(rotation); }

Matrix4 Transform(Vector3 position, Quaternion rotation, Vector3 scale) {
    glm::mat3 turn = glm::mat3_cast(rotation);
    return {Vector4(turn[0] * scale.x, 0), Vector4(turn[1] * scale.y, 0), Vector4(turn[2] * scale.z, 0),
            Vector4(position, 1)};
}
Matrix4 Inverse(const Matrix4& matrix) { return glm::inverse(matrix); }
Vector3 TransformPoint(const Matrix4& matrix, Vector3 point) { return matrix * Vector4(point, 1); }
Vector3 TransformDirection(const Matrix4& matrix, Vector3 direction) { return matrix * Vector4(direction, 0); }

}  // namespace Engine
