#pass depth=always write=off
// Red and blue drift apart towards the corners, as in a cheap lens.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform float _Drift;  // of the corners, in parts of the picture
// default _Drift 0.002
out vec4 Result;
void main() {
    vec2 corner = (uv - 0.5) * 2.0;
    vec2 drift = corner * dot(corner, corner) * 0.5 * _Drift;
    vec4 middle = texture(_MainTex, uv);
    Result = vec4(texture(_MainTex, uv - drift).r, middle.g, texture(_MainTex, uv + drift).b, middle.a);
}
