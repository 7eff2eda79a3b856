#pass
// Land, pavements and barriers: lit at the corners, roughened in between.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // how much sun gets there by day and in the evening
layout(location = 4) in vec2 Uv2;          // of a narrow band: the colour into which it runs with others, its width
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 color;
out vec2 wood;
out vec4 place;  // z: 1 near the camera, where the grain can be seen; w: how clear the air is
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    wood = 0.0085 * (world.xz - 0.8 * world.y * n.xz);  // long on no slope, whichever way that faces
    vec3 own = VertexColor.rgb;
    if (Uv2.y > 0.0) {  // thinner than a pixel, bands would break into dashes
        float together = smoothstep(0.3, 0.9, Pixel(world) / Uv2.y);
        own = mix(own, mod(floor(Uv2.x / vec3(65536.0, 256.0, 1.0)), 256.0) / 255.0, together);
        n = normalize(mix(n, normalize(vec3(n.x, 0.0, n.z)) + vec3(0.0, 0.5, 0.0), together));
    }
    vec3 c = Light(own) * (Ambient(n) + 0.85 * SunColor.rgb * max(dot(n, SunDirection.xyz), 0.0) * Sunlit(Uv) +
                                       LampLight * (VertexColor.a * Dusk() * (0.75 + 0.25 * n.y)));
    color = Finish(Air(c, world));
    float far = distance(world, CameraPosition.xyz);
    place = vec4(world.xz + 0.6 * world.y, exp(-far * 0.012), exp(-far * Fog.w));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 color;
in vec2 wood;
in vec4 place;
uniform sampler2D _MainTex;
out vec4 Result;
void main() {
    // Near the camera the grain of the ground, far away the shade of woods.
    float grain = texture(_MainTex, place.xy * 0.31).r - 0.5, woods = texture(_MainTex, wood, 2.0).r;
    float dark = 0.40 * smoothstep(0.30, 0.72, woods) * (1.0 - place.z) * place.w;
    Result = vec4(color * (1.0 + 0.20 * grain * place.z - dark * vec3(1.0, 0.8, 0.9)), 1.0);
}
