#pragma once

#include <glm/ext/quaternion_float.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Left-handed, y up, z forward, metres, degrees. Euler angles turn about z, then x, then y.
// Single precision everywhere, summed in the order that stands in the code.
namespace Engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Matrix4 = glm::mat4;
using Quaternion = glm::quat;

struct Color {
    float r = 0, g = 0, b = 0, a = 1;  // plain 8-bit values over 255, no gamma conversion
    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    bool operator==(const Color&) const = default;
    operator Vector4() const { return {r, g, b, a}; }
    static Color FromBytes(int r, int g, int b, int a = 255) { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
};

struct Rect {  // x, y: the lower left corner
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
};

inline constexpr Vector3 Up{0, 1, 0}, Forward{0, 0, 1}, Right{1, 0, 0};
inline constexpr Quaternion NoRotation{1, 0, 0, 0};
inline constexpr float Pi = 3.14159265f;
inline constexpr float DegreesToRadians = Pi / 180, RadiansToDegrees = 180 / Pi;

float Clamp(float value, float low, float high);
int Clamp(int value, int low, int high);
float Clamp01(float value);
float Lerp(float from, float to, float t);             // t held within 0..1
float InverseLerp(float from, float to, float value);  // 0..1; 0 for an empty range
float LerpAngle(float from, float to, float t);        // the short way round
float MoveTowards(float from, float to, float step);
float MoveTowardsAngle(float from, float to, float step);
float Repeat(float value, float length);  // 0 to length, which only rounding reaches
float PingPong(float value, float length);
float Sign(float value);                 // 1 for 0
float DeltaAngle(float from, float to);  // -180..180
int RoundToInt(float value);             // halves to the even number

Vector3 Lerp(Vector3 from, Vector3 to, float t);
Vector2 Lerp(Vector2 from, Vector2 to, float t);
Color Lerp(Color from, Color to, float t);
Vector3 MoveTowards(Vector3 from, Vector3 to, float step);
Vector3 Normalized(Vector3 v);  // zero below a length of 1e-5
float Length(Vector3 v);
float Length(Vector2 v);
float Distance(Vector3 a, Vector3 b);
float Distance(Vector2 a, Vector2 b);
float Dot(Vector3 a, Vector3 b);
Vector3 Cross(Vector3 a, Vector3 b);
float Angle(Vector3 a, Vector3 b);  // 0..180

Quaternion Euler(Vector3 degrees);
Quaternion Euler(float x, float y, float z);
Vector3 ToEuler(Quaternion rotation);  // each 0..360
Quaternion AngleAxis(float degrees, Vector3 axis);
Quaternion LookRotation(Vector3 direction, Vector3 up = Up);  // none for a zero direction
Quaternion Slerp(Quaternion from, Quaternion to, float t);
Quaternion LerpRotation(Quaternion from, Quaternion to, float t);  // component by component, normalised
Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees);
Quaternion Inverse(Quaternion rotation);
float Angle(Quaternion a, Quaternion b);

Matrix4 Transform(Vector3 position, Quaternion rotation, Vector3 scale);
Matrix4 Inverse(const Matrix4& matrix);
Vector3 TransformPoint(const Matrix4& matrix, Vector3 point);
Vector3 TransformDirection(const Matrix4& matrix, Vector3 direction);

}  // namespace Engine
