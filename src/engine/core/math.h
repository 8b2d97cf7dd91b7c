#pragma once
// Vectors, colours, rectangles and 2D transforms. FromText parses forms such as "1,2" and "#ff8800".
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

constexpr float kPi = 3.14159265358979f;
constexpr float kRadians = kPi / 180;  // degrees × this

struct Vec2 {
  float x = 0, y = 0;
  constexpr Vec2 operator+(Vec2 b) const { return {x + b.x, y + b.y}; }
  constexpr Vec2 operator-(Vec2 b) const { return {x - b.x, y - b.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float k) const { return {x * k, y * k}; }
  constexpr Vec2 operator*(Vec2 b) const { return {x * b.x, y * b.y}; }
  constexpr Vec2 operator/(float k) const { return {x / k, y / k}; }
  constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  constexpr Vec2& operator*=(float k) { return *this = *this * k; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
  constexpr float LengthSquared() const { return x * x + y * y; }
  Vec2 Normalized() const {  // zero stays zero
    float l = Length();
    return l > 1e-5f ? *this / l : Vec2{};
  }
  void FromText(std::string_view s);
  std::string ToText() const;
};
constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
// Critically damped smoothing: moves `now` towards `to` in about `time` seconds without overshooting. The
// caller keeps `speed` between steps.
float Approach(float now, float to, float& speed, float time, float seconds);
inline float AngleOf(Vec2 v) { return std::atan2(v.y, v.x) / kRadians; }  // degrees, counter-clockwise
inline Vec2 Direction(float degrees) { return {std::cos(degrees * kRadians), std::sin(degrees * kRadians)}; }

struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr bool operator==(const Vec3&) const = default;
  void FromText(std::string_view s);
  std::string ToText() const;
};

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator*(Color o) const {
    return {uint8_t(r * o.r / 255), uint8_t(g * o.g / 255), uint8_t(b * o.b / 255), uint8_t(a * o.a / 255)};
  }
  Color Faded(float alpha) const;     // the same colour with another alpha, 0 to 1
  void FromText(std::string_view s);  // #rrggbb, #rrggbbaa, #rgb, #rgba or a plain name such as "red"
  std::string ToText() const;
};
Color Lerp(Color a, Color b, float t);

// An axis-aligned rectangle.
struct Rect {
  Vec2 mid, size;
  constexpr Vec2 Min() const { return mid - size / 2; }
  constexpr Vec2 Max() const { return mid + size / 2; }
  bool Has(Vec2 p) const {
    return std::abs(p.x - mid.x) * 2 <= size.x && std::abs(p.y - mid.y) * 2 <= size.y;
  }
  constexpr bool operator==(const Rect&) const = default;
};

// Affine transform: world = x·right + y·up + origin.
struct Transform2D {
  Vec2 right{1, 0}, up{0, 1}, origin;
  constexpr Vec2 operator*(Vec2 p) const { return right * p.x + up * p.y + origin; }
  // Transforms a direction: without translation.
  constexpr Vec2 Turn(Vec2 v) const { return right * v.x + up * v.y; }
  constexpr Transform2D operator*(const Transform2D& inner) const {
    return {Turn(inner.right), Turn(inner.up), *this * inner.origin};
  }
  Transform2D Inverse() const;  // if singular, maps everything to the origin
};

}  // namespace engine
