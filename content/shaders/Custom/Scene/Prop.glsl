#pass
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // how strongly it shines: always (below 0: a rod's radius), and when it is dark
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 color;
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    vec3 view = normalize(CameraPosition.xyz - world);
    float share = 1.0;  // of a rod that is really there
    if (Uv.x < 0.0) {   // it stays a pixel wide, or it would break into dashes; so would sides of different light
        float pixel = max(Pixel(world), 0.0001), wide = max(-Uv.x, 0.6 * pixel);
        world += (wide + Uv.x) * n;
        share = -Uv.x / wide;
        n = normalize(mix(view, n, smoothstep(4.0, 12.0, -Uv.x / pixel)));
    }
    vec3 own = Light(VertexColor.rgb);
    vec3 c = own * Lit(n, VertexColor.a);
    // Faces seen edge-on don't shine: thinner than a pixel, they would flash up as a row of dashes.
    float facing = max(dot(n, view), 0.0);
    c += 0.16 * Soft(reflect(-view, n)) * pow(1.0 - facing, 4.0) * smoothstep(0.0, 0.2, facing);
    c += own * (3.4 * max(Uv.x, 0.0) + 2.6 * Uv.y * Dusk());
    // The rest looks like what may be behind it: hazy land, or the sky above that.
    c = mix(Fog.rgb * mix(0.42, 1.0, smoothstep(0.0, 0.12, -view.y)), Air(c, world), share);
    color = Finish(c);
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 color;
out vec4 Result;
void main() { Result = vec4(color, 1.0); }
