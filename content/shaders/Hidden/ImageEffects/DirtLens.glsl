#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex, _DirtTex;
uniform float _Threshold, _DirtPower;
out vec4 Result;
void main() {
    Result = texture(_MainTex, uv);
    vec3 glare = textureLod(_MainTex, uv, 4.0).rgb;
    float bright = max(dot(glare, vec3(0.30, 0.59, 0.11)) - _Threshold, 0.0) / max(1.0 - _Threshold, 0.01);
    Result.rgb += texture(_DirtTex, uv).rgb * glare * bright * _DirtPower;
}
