/*
 * Turns degrees into quaternions and back, and blends rotations and directions. Euler and
 * EulerAngles must agree on the order of the axes, or a rotation would not survive the way there
 * and back.
 */
#include "engine/math/Quaternion.h"

#include <algorithm>

namespace {

// fmod keeps the sign, so -90 stays -90 and then becomes 270. A tiny negative angle plus 360 can
// round to 360 itself, and so counts as 0.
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
    // The rightmost factor turns first.
    return aboutY * aboutX * AboutZ(degrees.z);
}

Vector3 Quaternion::EulerAngles() const {
    // Rounding can carry this a little past 1, where asin would give NaN.
    float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(sinX) > 0.99999f)  // looking straight up or down: y and z turn about the same axis
        return {Positive(std::asin(sinX) * Degrees), Positive(2 * std::atan2(y, w) * Degrees), 0};
    return {Positive(std::asin(sinX) * Degrees),
            Positive(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * Degrees),
            Positive(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * Degrees)};
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(x * x + y * y + z * z + w * w);
    // Negated, so that NaN ends here too.
    if (!(length > 1e-6f)) return {};
    return {x / length, y / length, z / length, w / length};
}

Quaternion Lerp(Quaternion from, Quaternion to, float t) {
    const float dot = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    const float a = 1 - t, b = dot < 0 ? -t : t;  // both signs stand for one rotation
    return Quaternion{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b,
                      from.w * a + to.w * b}
        .Normalized();
}

Vector3 Slerp(Vector3 from, Vector3 to, float t) {
    const float fromLength = from.Length(), toLength = to.Length(), length = Lerp(fromLength, toLength, t);
    const float cosine = from.Dot(to) / (fromLength * toLength);
    // NaN from a length of 0 fails the comparison as well. Near 0 and 180 degrees the sine below
    // is too small to divide by.
    if (!(std::abs(cosine) < 0.9999f)) return Lerp(from, to, t);  // none, one or opposite directions
    const float angle = std::acos(cosine);
    const Vector3 direction =
        from / fromLength * std::sin((1 - t) * angle) + to / toLength * std::sin(t * angle);
    // The weighted sum of the two unit vectors is as long as the sine of their angle.
    return direction * (length / std::sin(angle));
}

float DeltaAngle(float from, float to) {
    // From 350 to 10, -340 becomes 20; from 10 to 350, 340 becomes -20.
    float delta = Positive(to - from);
    return delta > 180 ? delta - 360 : delta;
}
