#pass depth=always write=off
// The picture under a colour.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform vec4 _Overlay;
uniform float _Intensity;  // 1: only the colour is left
out vec4 Result;
void main() { Result = mix(texture(_MainTex, uv), _Overlay, _Intensity); }
