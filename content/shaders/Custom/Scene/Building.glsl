#pass
// House walls. One unit of UV is a window across and a storey up, so that no window is ever cut.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;
layout(location = 4) in vec2 Uv2;          // x: number of the house, y: storeys, and a half when it has shops
layout(location = 5) in vec4 VertexColor;  // a: light of the street lamps
out vec3 world, normal, wall, light;
out vec2 uv;
flat out vec2 house;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    normal = normalize(mat3(ObjectToWorld) * Normal);
    wall = Light(VertexColor.rgb);
    light = Ambient(normal) + 0.85 * SunColor.rgb * max(dot(normal, SunDirection.xyz), 0.0) +
            LampLight * (VertexColor.a * Dusk());
    uv = Uv;
    house = Uv2;
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 world, normal, wall, light;
in vec2 uv;
flat in vec2 house;
out vec4 Result;

float Within(vec2 p, vec2 low, vec2 high, vec2 pixel) {
    vec2 inside = clamp((min(p - low, high - p)) / pixel + 0.5, 0.0, 1.0);
    return inside.x * inside.y;
}

void main() {
    vec3 c = wall * light * (0.80 + 0.20 * smoothstep(0.0, 2.0, uv.y));
    vec3 way = world - CameraPosition.xyz, v = normalize(way);
    if (normal.y < 0.5) {
        float dusk = Dusk(), seed = floor(house.x);
        vec2 cell = floor(uv), p = uv - cell, pixel = fwidth(uv);
        bool shop = fract(house.y) > 0.25 && cell.y < 0.5;
        float style = Hash(vec2(seed, 3.0)), chance = Hash(cell + seed * 7.0);
        // Narrow windows, wide windows, or bands of glass.
        vec2 low = shop ? vec2(0.05, 0.10) : style < 0.45 ? vec2(0.24, 0.20) : style < 0.75 ? vec2(0.10, 0.26) : vec2(0.02, 0.30);
        vec2 high = shop ? vec2(0.95, 0.78) : vec2(1.0 - low.x, style < 0.45 ? 0.86 : 0.82);

        // The pane sits behind the wall: seen from the side, a part of it hides behind the reveal.
        vec3 right = vec3(-normal.z, 0.0, normal.x);
        vec2 shift = vec2(dot(v, right), v.y) / max(-dot(v, normal), 0.15) * 0.07;
        vec2 q = p + shift;
        float hole = Within(p, low, high, pixel), pane = Within(q, low + 0.02, high - 0.02, pixel);
        float frame = style < 0.75 && !shop ? smoothstep(0.018, 0.030, abs(q.x - 0.5)) : 1.0;

        float share = shop ? 0.35 + 0.60 * dusk : 0.62 * dusk * dusk - 0.10;
        float lit = step(chance, share) * (shop ? 1.0 : smoothstep(0.2, 0.45, dusk));
        float tone = Hash(cell.yx + seed);
        vec3 lamp = mix(vec3(1.35, 0.82, 0.30), vec3(1.10, 1.05, 0.95), step(0.72, tone)) * (0.55 + 0.7 * Hash(cell * 3.0 + seed));
#ifdef SIMPLE_GRAPHICS
        float curtain = 0.86, things = 0.85;
#else
        // Curtains, and furniture or shelves as darker shapes low in the room.
        vec2 deep = p + shift * 5.0;
        float curtain = 0.72 + 0.28 * smoothstep(0.10, 0.16, abs(fract(q.x * 3.0 + tone) - 0.5));
        float things = shop ? 0.55 + 0.45 * step(0.30 + 0.25 * Hash(vec2(floor(deep.x * 5.0), seed)), deep.y) : 1.0;
#endif
        vec3 room = lamp * curtain * things * (0.70 + 0.5 * q.y) * lit * (0.30 + 0.95 * dusk);
        vec3 r = reflect(v, normal);
        r.xz += 0.05 * (tone - 0.5);
        float mirror = 0.10 + 0.75 * pow(1.0 - max(dot(-v, normal), 0.0), 3.0);
        // Low windows mirror the dark houses across the street, high ones the sky.
        float open = smoothstep(-0.05, 0.22, r.y + 0.035 * (cell.y - 4.0));
        vec3 around = mix(0.22 * AmbientAbove.rgb + 0.05 * Horizon.rgb, Soft(r), open);
        vec3 glass = vec3(0.012, 0.016, 0.022) * light + 1.15 * around * mirror * (0.8 + 0.4 * tone) + room;
        // Many have their blinds down, some of them half-way.
        float drawn = shop ? 0.0 : step(0.58, Hash(cell * 5.0 + seed)) * (0.30 + 0.65 * Hash(cell.yx * 2.0 + seed));
        float blind = step(mix(high.y, low.y, drawn), q.y);
        glass = mix(glass, vec3(0.30, 0.28, 0.24) * light * (0.85 + 0.15 * tone) + 0.8 * room, blind);
        vec3 reveal = wall * light * 0.35;

        vec3 seen = mix(reveal, mix(reveal * 0.8, glass, frame), pane);
        float small = smoothstep(0.30, 0.80, max(pixel.x, pixel.y));  // cells below a pixel show their average
        float area = (high.x - low.x) * (high.y - low.y);
        vec3 average = mix(glass - room, glass - room + lamp * 0.45 * (0.30 + 0.95 * dusk), clamp(share, 0.0, 1.0) * smoothstep(0.2, 0.45, dusk));
        c *= 1.0 - 0.16 * Within(p, vec2(-1.0, 0.0), vec2(2.0, 0.045), pixel);
        c = mix(mix(c, seen, hole), mix(c, average, area), small);
    }
    Result = vec4(Finish(Air(c, world)), 1.0);
}
