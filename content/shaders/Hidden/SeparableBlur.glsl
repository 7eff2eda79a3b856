#pass depth=always write=off
// One direction of a soft blur; run it once across and once down.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform vec4 offsets;  // of one step, in parts of the picture
out vec4 Result;
void main() {
    vec4 sum = 0.40 * texture(_MainTex, uv);
    sum += 0.15 * (texture(_MainTex, uv + offsets.xy) + texture(_MainTex, uv - offsets.xy));
    sum += 0.10 * (texture(_MainTex, uv + 2.0 * offsets.xy) + texture(_MainTex, uv - 2.0 * offsets.xy));
    Result = sum + 0.05 * (texture(_MainTex, uv + 3.0 * offsets.xy) + texture(_MainTex, uv - 3.0 * offsets.xy));
}
