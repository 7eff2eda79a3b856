#pass
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // how strongly it shines: always, and when it is dark
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 color;
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    vec3 own = Light(VertexColor.rgb), view = normalize(CameraPosition.xyz - world);
    vec3 c = own * Lit(n, VertexColor.a);
    c += 0.16 * Soft(reflect(-view, n)) * pow(1.0 - max(dot(n, view), 0.0), 4.0);
    c += own * (3.4 * Uv.x + 2.6 * Uv.y * Dusk());
    color = Finish(Air(c, world));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 color;
out vec4 Result;
void main() { Result = vec4(color, 1.0); }
