#pass
// Land, pavements and barriers: lit at the corners, roughened in between.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // how much sun gets there by day and in the evening
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 color;
out vec3 place;  // z: 1 near the camera, where the grain can be seen
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    vec3 c = Light(VertexColor.rgb) * (Ambient(n) + 0.85 * SunColor.rgb * max(dot(n, SunDirection.xyz), 0.0) * Sunlit(Uv) +
                                       LampLight * (VertexColor.a * Dusk() * (0.75 + 0.25 * n.y)));
    color = Finish(Air(c, world));
    place = vec3(world.x + 0.6 * world.y, world.z + 0.6 * world.y,
                 exp(-distance(world, CameraPosition.xyz) * 0.012));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 color, place;
uniform sampler2D _MainTex;
out vec4 Result;
void main() {
    // Near the camera the grain of the ground, far away woods and clearings.
    float grain = texture(_MainTex, place.xy * 0.31).r - 0.5, woods = texture(_MainTex, place.xy * 0.0085).r - 0.5;
    float fine = 0.26 * grain * place.z, broad = 0.62 * woods * (1.0 - place.z);
    Result = vec4(color * (1.0 + fine + broad * vec3(1.15, 0.85, 1.0)), 1.0);
}
