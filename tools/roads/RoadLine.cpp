#include "tools/roads/RoadLine.h"

#include <algorithm>
#include <cmath>

namespace Tools {

using namespace Engine;

namespace {

// Each bend swells and fades softly, as a driver would steer it.
double Curve(const RoadPlan& plan, double along) {
    double sum = 0;
    for (auto& bend : plan.bends) {
        double t = (along - bend.at) / bend.length;
        if (t <= 0 || t >= 1) continue;
        double wave = std::sin(Pi * t);
        sum += bend.angle * DegreesToRadians / bend.length * 2 * wave * wave;
    }
    return sum;
}

// Smooth through all marks, level at the first and the last.
double HeightAt(const std::vector<HeightMark>& marks, double along) {
    if (along <= marks.front().at) return marks.front().height;
    if (along >= marks.back().at) return marks.back().height;
    size_t i = 1;
    while (marks[i].at < along) ++i;
    auto slope = [&](size_t k) {
        if (k == 0 || k + 1 == marks.size()) return 0.0;
        return double(marks[k + 1].height - marks[k - 1].height) / (marks[k + 1].at - marks[k - 1].at);
    };
    double gap = marks[i].at - marks[i - 1].at, t = (along - marks[i - 1].at) / gap, u = 1 - t;
    return marks[i - 1].height * u * u * (1 + 2 * t) + marks[i].height * t * t * (1 + 2 * u) +
           gap * t * u * (u * slope(i - 1) - t * slope(i));
}

}  // namespace

Placement Placement::Turned(float degrees) const {
    float c = std::cos(degrees * DegreesToRadians), s = std::sin(degrees * DegreesToRadians);
    return {origin, right * c - forward * s, up, forward * c + right * s};
}

RoadLine::RoadLine(const RoadPlan& plan) : length(plan.length), step(plan.length / (Points - 1)) {
    before = static_cast<int>(std::ceil(Before / step)) + 1;
    int after = static_cast<int>(std::ceil(After / step)) + 1;
    samples.resize(before + Points + after);
    double heading = plan.heading * DegreesToRadians, x = plan.place.x, z = plan.place.y;
    // From the race's first point outwards both ways, so that the plan's place and heading hold there.
    auto walk = [&](int from, int to, double direction) {
        double turned = heading, px = x, pz = z;
        for (int i = from; i != to; i += direction > 0 ? 1 : -1) {
            double along = double(i - before) * step, curvature = Curve(plan, along);
            samples[i] = {float(px), float(HeightAt(plan.heights, along)), float(pz), float(turned), float(curvature)};
            double middle = turned + direction * curvature * step / 2;
            px += direction * std::sin(middle) * step, pz += direction * std::cos(middle) * step;
            turned += direction * Curve(plan, along + direction * step / 2) * step;
        }
    };
    walk(before, static_cast<int>(samples.size()), 1);
    walk(before, -1, -1);
}

RoadLine::Sample RoadLine::Between(float along) const {
    float place = std::clamp(along / step + before, 0.f, float(samples.size() - 2));
    auto i = static_cast<size_t>(place);
    float t = place - i;
    const Sample &a = samples[i], &b = samples[i + 1];
    auto mix = [t](float from, float to) { return from + (to - from) * t; };
    return {mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z), mix(a.heading, b.heading), mix(a.curvature, b.curvature)};
}

// Level across, in bends too: cars keep upright, and one side's wheels would sink into a bank.
Vector3 RoadLine::Beside(const Sample& sample, float sideways) {
    return {sample.x + std::cos(sample.heading) * sideways, sample.y, sample.z - std::sin(sample.heading) * sideways};
}

float RoadLine::Curvature(float along) const { return Between(along).curvature; }
Vector3 RoadLine::Surface(float along, float sideways) const { return Beside(Between(along), sideways); }
Vector3 RoadLine::Point(int index, float sideways) const { return Beside(samples.at(before + index), sideways); }

Placement RoadLine::At(float along, float sideways) const {
    Sample sample = Between(along);
    float c = std::cos(sample.heading), s = std::sin(sample.heading);
    return {Beside(sample, sideways), {c, 0, -s}, Up, {s, 0, c}};
}

Nearest RoadLine::Find(Vector3 position) const {
    int stride = std::max(1, static_cast<int>(8 / step));
    size_t best = 0;
    float least = 1e30f;
    for (size_t i = 0; i < samples.size(); i += stride) {
        float x = samples[i].x - position.x, z = samples[i].z - position.z, square = x * x + z * z;
        if (square < least) least = square, best = i;
    }
    const Sample& s = samples[best];
    float right = (position.x - s.x) * std::cos(s.heading) - (position.z - s.z) * std::sin(s.heading);
    float sideways = std::copysign(std::sqrt(least), right);
    return {(static_cast<int>(best) - before) * step, sideways};
}

}  // namespace Tools
