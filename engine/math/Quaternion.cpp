#include "engine/math/Quaternion.h"

#include <algorithm>

namespace {

float Positive(float degrees) {
    degrees = std::fmod(degrees, 360.0f);
    if (degrees < 0) degrees += 360;
    return degrees >= 360 || std::abs(degrees) < 1e-6f ? 0 : degrees;
}

}  // namespace

Quaternion Quaternion::AboutZ(float degrees) {
    float half = degrees / Degrees / 2;
    return {0, 0, std::sin(half), std::cos(half)};
}

Quaternion Quaternion::Euler(Vector3 degrees) {
    Vector3 half = degrees / (Degrees * 2);
    Quaternion aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
    Quaternion aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
    return aboutY * aboutX * AboutZ(degrees.z);
}

Vector3 Quaternion::EulerAngles() const {
    float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(sinX) > 0.99999f)  // looking straight up or down: y and z turn about the same axis
        return {Positive(std::asin(sinX) * Degrees), Positive(2 * std::atan2(y, w) * Degrees), 0};
    return {Positive(std::asin(sinX) * Degrees),
            Positive(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * Degrees),
            Positive(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * Degrees)};
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(x * x + y * y + z * z + w * w);
    if (!(length > 1e-6f)) return {};
    return {x / length, y / length, z / length, w / length};
}

Quaternion Slerp(Quaternion from, Quaternion to, float t) {
    float dot = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    float sign = dot < 0 ? -1.0f : 1.0f;
    float angle = std::acos(std::min(std::abs(dot), 1.0f));
    float a = 1 - t, b = t * sign;
    if (angle > 1e-3f) {
        a = std::sin((1 - t) * angle) / std::sin(angle);
        b = sign * std::sin(t * angle) / std::sin(angle);
    }
    return Quaternion{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z,
                      a * from.w + b * to.w}
        .Normalized();
}

float DeltaAngle(float from, float to) {
    float delta = Positive(to - from);
    return delta > 180 ? delta - 360 : delta;
}
