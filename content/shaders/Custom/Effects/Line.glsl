#pass blend=alpha cull=none write=off queue=transparent
// A line of even width that faces the camera.
#vertex
#include "Custom/Effects/Ribbon.glsl"
#fragment
in float across;
in vec4 color;
uniform vec4 _Color;
// default _Color 1 1 1 1
out vec4 Result;
void main() {
    float edge = fwidth(across);
    Result = color * _Color;
    Result.a *= 1.0 - smoothstep(1.0 - edge, 1.0, abs(across));
}
