#pass blend=add cull=none write=off queue=transparent
// What glows by itself: sparks, flames, streaks of wind.
#vertex
#include "Custom/Effects/Billboard.glsl"
#fragment
in vec2 corner, seed;
in vec4 color;
in vec3 world;
out vec4 Result;
void main() {
    float soft = max(1.0 - dot(corner, corner), 0.0);
    Result = vec4(color.rgb * color.a * (soft * soft + 1.5 * pow(soft, 8.0)), 0.0);
}
