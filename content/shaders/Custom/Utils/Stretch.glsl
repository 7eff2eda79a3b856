#pass depth=always write=off
// Shows a smaller picture at full size. Between two of its points the colour changes along a smooth step: crisper than
// a straight way, and as cheap.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
out vec4 Result;
void main() {
    vec2 size = vec2(textureSize(_MainTex, 0)), at = uv * size - 0.5, part = fract(at);
    Result = textureLod(_MainTex, (at - part + part * part * (3.0 - 2.0 * part) + 0.5) / size, 0.0);
}
