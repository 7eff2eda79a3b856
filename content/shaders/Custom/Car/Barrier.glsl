// The shell of rushing air around a car under nitro.
#pass blend=add cull=none write=off queue=transparent
// default _AlphaMod 0
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform vec4 _Color;
uniform float _AlphaMod;

void main() {
    Surface s = See();
    float rim = pow(1.0 - abs(dot(s.n, s.view)), 2.0);
    // Streaks run from nose (v 1) to tail.
    float streak = 0.5 + 0.5 * sin(uv.x * 90.0 + 4.0 * sin(uv.x * 31.0));
    float gust = 0.5 + 0.5 * sin((uv.y + 3.0 * Time.x) * 14.0 + 9.0 * sin(uv.x * 17.0));
    float ends = smoothstep(0.0, 0.25, uv.y) * smoothstep(1.0, 0.8, uv.y);
    float strength = (rim + streak * streak * gust) * ends * _AlphaMod;
    Result = vec4(_Color.rgb * strength * _Color.a * 4.0, 1.0);
}
