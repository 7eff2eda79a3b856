#pass blend=add cull=none write=off queue=transparent
// A soft halo that faces the camera and appears when it gets dark.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 4) in vec2 Uv2;  // x: size in metres
layout(location = 5) in vec4 VertexColor;
out vec2 corner;
out vec3 color;
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    float far = distance(world, CameraPosition.xyz), dusk = Dusk();
    corner = 2.0 * Uv - 1.0;
    color = VertexColor.rgb * dusk * exp(-far * Fog.w);
    vec4 p = View * vec4(world, 1.0);
    p.xy += corner * Uv2.x * (0.55 + 0.45 * dusk + 0.004 * far) * step(0.01, dusk);
    gl_Position = Projection * p;
}
#fragment
in vec2 corner;
in vec3 color;
out vec4 Result;
void main() {
    float r = dot(corner, corner);
    if (r > 1.0) discard;
    float soft = 1.0 - r;
    Result = vec4(color * (0.32 * soft * soft * soft + 0.75 * exp(-r * 42.0)), 1.0);
}
