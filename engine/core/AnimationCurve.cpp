#include "engine/core/AnimationCurve.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "engine/core/Errors.h"

namespace Engine {

FIELDS(CurveKey, time, value, inTangent, outTangent)
FIELDS(AnimationCurve, keys)

AnimationCurve AnimationCurve::Linear() {
    AnimationCurve curve;
    curve.keys = {{0, 0, 1, 1}, {1, 1, 1, 1}};
    return curve;
}

AnimationCurve AnimationCurve::Constant(float value) {
    AnimationCurve curve;
    curve.keys = {{0, value, 0, 0}};
    return curve;
}

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    if (time <= keys.front().time || std::isnan(time)) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](float wanted, const CurveKey& key) { return wanted < key.time; });
    const CurveKey &a = *(next - 1), &b = *next;
    if (!std::isfinite(a.outTangent) || !std::isfinite(b.inTangent)) return a.value;
    float length = b.time - a.time;
    float t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.inTangent;
}

std::string CurveToText(const AnimationCurve& curve) {
    std::string text;
    for (const CurveKey& key : curve.keys) {
        char one[100];
        std::snprintf(one, sizeof one, "%s%.9g %.9g %.9g %.9g", text.empty() ? "" : ", ", key.time, key.value,
                      key.inTangent, key.outTangent);
        text += one;
    }
    return text;
}

AnimationCurve CurveFromText(std::string_view whole) {
    AnimationCurve curve;
    bool slopes = false;
    std::string text(whole);
    for (const char* at = text.c_str(); *at;) {
        float numbers[4];
        int count = 0;
        for (char* end = nullptr; count < 4; ++count, at = end) {
            numbers[count] = std::strtof(at, &end);
            if (end == at) break;
        }
        while (*at == ' ') ++at;
        bool isKey = (count == 2 || count == 4) && (*at == ',' || !*at);
        if (!isKey || (!curve.keys.empty() && numbers[0] <= curve.keys.back().time))
            throw FormatError("\"" + text + "\" is no curve: \"time value, time value\" by rising time was expected");
        slopes = slopes || count == 4;
        curve.keys.push_back({numbers[0], numbers[1], count == 4 ? numbers[2] : 0, count == 4 ? numbers[3] : 0});
        if (*at == ',') ++at;
    }
    // Without slopes the curve runs straight from key to key.
    for (int i = 0; !slopes && i + 1 < curve.keys.Count(); ++i) {
        CurveKey &a = curve.keys[i], &b = curve.keys[i + 1];
        a.outTangent = b.inTangent = (b.value - a.value) / (b.time - a.time);
    }
    return curve;
}

}  // namespace Engine
