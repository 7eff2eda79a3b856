#pass blend=add cull=none write=off queue=transparent
// A streak of light, brightest in its middle.
#vertex
#include "Custom/Effects/Ribbon.glsl"
#fragment
in float across;
in vec4 color;
uniform vec4 _Color;
// default _Color 1 1 1 1
out vec4 Result;
void main() {
    float soft = max(1.0 - across * across, 0.0);
    Result = vec4(color.rgb * _Color.rgb * (color.a * _Color.a * soft * soft), 0.0);
}
