#pass depth=always write=off
// White far away, black near.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _DepthTex;
uniform float _DepthLevel;
out vec4 Result;
void main() { Result = vec4(vec3(pow(texture(_DepthTex, uv).r, 600.0 * _DepthLevel)), 1.0); }
