#pass blend=alpha cull=none write=off queue=transparent
// Soft clouds, lit like little balls. "_MainTex" gives them their curls.
#vertex
#define CLOUD
#include "Custom/Effects/Billboard.glsl"
#fragment
in vec2 corner, seed;
in vec4 color;
in vec3 shaded, lit, sun;
uniform sampler2D _MainTex;
out vec4 Result;
void main() {
    vec3 curls = texture(_MainTex, seed + 0.16 * corner).rgb - 0.5;
    vec2 at = corner + 0.9 * curls.gb;
    float thick = color.a * smoothstep(1.0, 0.1, length(at) + 0.8 * curls.r) * smoothstep(1.0, 0.75, length(corner));
    if (thick < 0.004) discard;
    float side = 0.5 + 0.5 * dot(normalize(vec3(at, -0.8)), sun);
    Result = vec4(mix(shaded, lit, side), thick);
}
