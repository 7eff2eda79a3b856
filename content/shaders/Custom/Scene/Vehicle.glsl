#pass
// Bodies of the traffic: few flat faces, so light and reflections are worked out at each point.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // how strongly it shines: always (-1: a window), and when it is dark
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 world, place, normal, bulge;
out vec4 color;
out vec2 shine;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    place = Position;
    normal = mat3(ObjectToWorld) * Normal;
    bulge = mat3(ObjectToWorld) * (Normal + vec3(0.0, 0.22 * (Position.y - 1.2), 0.0));  // flat sides look round
    color = vec4(Light(VertexColor.rgb), VertexColor.a);
    shine = Uv;
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 world, place, normal, bulge;
in vec4 color;
in vec2 shine;
out vec4 Result;
void main() {
    vec3 view = normalize(CameraPosition.xyz - world), n = normalize(bulge);
    float open = 0.5 + 0.5 * smoothstep(0.1, 1.5, place.y);  // little light reaches the ground below it
    float edge = 1.0 - max(dot(normalize(normal), view), 0.0), mirrors = 0.04 + 0.45 * edge * edge * edge;
    if (shine.x < -0.5) {
        // The sky lies across a window in slanted bands.
        float band = smoothstep(0.35, 0.75, 0.5 + 0.5 * sin(2.1 * place.y + 1.3 * (place.x + place.z) + 1.0));
        mirrors = 0.05 + 0.16 * band + 0.45 * edge * edge;
    }
    vec3 c = mix(color.rgb * Lit(n, color.a) * open, Soft(reflect(-view, n)), mirrors * (0.4 + 0.6 * open));
    c += color.rgb * (3.4 * max(shine.x, 0.0) + 2.6 * shine.y * Dusk());
    Result = vec4(Finish(Air(c, world)), 1.0);
}
