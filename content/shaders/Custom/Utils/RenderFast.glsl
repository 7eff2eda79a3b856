#pass depth=always write=off
// Shows a texture as it is.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
out vec4 Result;
void main() { Result = texture(_MainTex, uv); }
