#pass blend=alpha depth=always write=off
// An earlier picture over the one of now.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform float _Share;
out vec4 Result;
void main() { Result = vec4(texture(_MainTex, uv).rgb, _Share); }
