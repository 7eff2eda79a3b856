#pass blend=alpha write=off queue=ground
#vertex
#include "Vertex.glsl"
#fragment
in vec3 world;
in vec2 uv;
in vec4 tint;
uniform sampler2D _MainTex;
out vec4 Result;

void main() { Result = vec4(0.0, 0.0, 0.0, texture(_MainTex, uv).a * tint.a); }
