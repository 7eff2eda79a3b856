#pass blend=add cull=none write=off queue=ground
#include "Scenery.glsl"
// Lamps on the road, the stronger the darker it is. They lie a little nearer than they stand, or bumps of the road would
// cut them.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
out vec2 place;
out vec3 color;
void main() {
    place = vec2(2.0 * Uv.x - 1.0, Uv.y);
    color = VertexColor.rgb * (VertexColor.a * (0.3 + 0.7 * Dusk()));
    vec4 p = View * ObjectToWorld * vec4(Position, 1.0);
    p.xyz *= 0.99;
    gl_Position = Projection * p;
}
#fragment
in vec2 place;
in vec3 color;
out vec4 Result;
void main() {
    // Brightest a few metres ahead of the lamps, and without an edge.
    float across = 1.0 - place.x * place.x, along = sin(3.14159 * sqrt(sqrt(place.y)));
    Result = vec4(color * across * across * across * along, 0.0);
}
