#pass blend=alpha cull=none depth=always write=off
// A sticker in its colour, where its matrix puts it.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform mat4 _RotateMatrix;
out vec4 Result;
#include "Custom/Car/Sticker.glsl"
void main() { Result = Sticker(_MainTex, (_RotateMatrix * vec4(uv, 0.0, 1.0)).xy) * _Color; }
