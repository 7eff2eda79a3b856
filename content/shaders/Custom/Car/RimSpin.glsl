#pass blend=alpha cull=none write=off queue=cutout
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Alloy.glsl"
uniform vec4 _SecondColor;
uniform sampler2D _OcclusionTex;  // where spokes are: red at rest, green blurred a little, blue blurred fully
uniform float _RotationAngle;     // degrees
uniform int _Stage;               // 0 at rest .. 3 fast

void main() {
    Surface s = See();
    float a = radians(_RotationAngle);
    vec2 q = uv - 0.5;
    q = vec2(q.x * cos(a) - q.y * sin(a), q.x * sin(a) + q.y * cos(a)) + 0.5;
    vec3 spokes = texture(_OcclusionTex, q).rgb;
    float share = _Stage <= 0 ? spokes.r : _Stage == 1 ? mix(spokes.r, spokes.g, 0.6) : _Stage == 2 ? spokes.g : spokes.b;
    // Turned metal gathers light above and below the axle.
    float upright = abs(normalize(uv - 0.5 + 1e-4).y);
    vec4 shown = Shown(s, Alloy(s, Light(_SecondColor.rgb)) * (0.7 + 1.6 * pow(upright, 5.0)));
    // A turning spoke covers more than its share: the eye keeps the bright metal, not the gaps.
    Result = vec4(shown.rgb, pow(share, 0.6) * 0.95);
}
