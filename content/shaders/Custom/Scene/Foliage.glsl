#pass cull=none
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;  // x: metres that the wind moves it, y: how much light shines through
layout(location = 5) in vec4 VertexColor;
out vec3 color;
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    float gust = Time.x * 1.3 + world.x * 0.13 + world.z * 0.11;
    world += Uv.x * vec3(sin(gust), 0.25 * sin(gust * 2.3), cos(gust * 0.8));
    vec3 view = normalize(world - CameraPosition.xyz), sun = SunDirection.xyz;
    float front = max(0.2 + 0.8 * dot(n, sun), 0.0);
    float through = Uv.y * pow(max(dot(view, sun), 0.0), 3.0);  // leaves glow against the light
    vec3 c = Light(VertexColor.rgb) * (1.1 * Ambient(n) + SunColor.rgb * (0.75 * front + 0.55 * through) +
                                       LampLight * (1.2 * VertexColor.a * Dusk()));
    color = Finish(Air(c, world));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 color;
out vec4 Result;
void main() { Result = vec4(color, 1.0); }
