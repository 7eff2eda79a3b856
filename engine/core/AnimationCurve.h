#pragma once

#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace Engine {

// A value over time, smooth between its keys: a field type of records, components and assets. In documents
// "0 0, 1 1" (time and value) or "0 0 0 2, 1 1 0 0" (with the slopes before and after the key).
struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;  // slopes, value a second; infinite: the curve steps
    TYPE(CurveKey)
};

struct AnimationCurve {
    List<CurveKey> keys;  // by rising time

    static AnimationCurve Linear();  // from 0 to 1
    static AnimationCurve Constant(float value);
    float Evaluate(float time) const;                                       // held outside the keys; 0 without keys
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }  // the time of the last key
    TYPE(AnimationCurve)
};

std::string CurveToText(const AnimationCurve& curve);
AnimationCurve CurveFromText(std::string_view text);  // throws FormatError

namespace Details {
constexpr Type CurveType() {
    Type type = {.kind = Kind::Record,
                 .size = sizeof(AnimationCurve),
                 .record = AnimationCurve::StaticRecord,
                 .assign = Assign<AnimationCurve>,
                 .name = "curve"};
    type.toText = [](const void* curve) { return CurveToText(*static_cast<const AnimationCurve*>(curve)); };
    type.fromText = [](void* curve, std::string_view text) {
        *static_cast<AnimationCurve*>(curve) = CurveFromText(text);
    };
    return type;
}
}  // namespace Details
template <>
struct TypeOf<AnimationCurve> {
    static constexpr Type value = Details::CurveType();
};

}  // namespace Engine
