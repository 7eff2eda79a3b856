#keyword SIMPLE_GRAPHICS
// What the shaders of roads and landscapes share.

const vec3 LampLight = vec3(1.50, 1.02, 0.58);  // of a street lamp, right below it
const float LampHeight = 9.3;

// How dark it is outside: 0 by day, about 0.6 in the evening, 1 at night. Lamps and windows follow it.
float Dusk() { return 1.0 - smoothstep(0.12, 0.62, AmbientAbove.g); }

// The light that reaches a plain surface; `lamps` tells how much of it comes from street lamps.
vec3 Lit(vec3 normal, float lamps) {
    return Ambient(normal) + 0.85 * SunColor.rgb * max(dot(normal, SunDirection.xyz), 0.0) +
           LampLight * (lamps * Dusk() * (0.75 + 0.25 * normal.y));
}

// Haze between the camera and a point; towards the sun it shines.
vec3 Air(vec3 c, vec3 world) {
    vec3 way = world - CameraPosition.xyz;
    float distance = length(way), s = max(dot(way, SunDirection.xyz) / max(distance, 0.01), 0.0);
    s *= s;
    return mix(Fog.rgb + 0.17 * SunColor.rgb * s * s, c, exp(-distance * Fog.w));
}

// Picks the shadows that fit the hour: x by day, y in the evening, none at night.
float Sunlit(vec2 baked) {
    float dusk = Dusk();
    return mix(mix(baked.x, baked.y, step(0.3, dusk)), 1.0, smoothstep(0.75, 0.95, dusk));
}

float Hash(vec2 p) {
    vec3 q = fract(p.xyx * vec3(0.1031, 0.1030, 0.0973));
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}
