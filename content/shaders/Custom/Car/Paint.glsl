#keyword SIMPLE_GRAPHICS
// How light falls on a car. Colours given to these functions are squared already (Light).
in vec3 world;
in vec3 normal;
in vec2 uv;
in vec4 tint;
uniform samplerCube _SceneCube;  // the reflections of the place that the car stands in
out vec4 Result;

struct Surface {
    vec3 n, view, mirrored;
    float nv, nl, nh;
    float edge;      // 0 seen from the front, 1 along the surface
    float turn;      // how far the normal turns within a pixel
    float open;      // how much light reaches it
    float distance;  // from the camera
};

Surface See() {
    Surface s;
    vec3 way = CameraPosition.xyz - world;
    s.distance = length(way);
    s.view = way / s.distance;
    s.n = normalize(normal);
    s.nv = clamp(dot(s.n, s.view), 0.0, 1.0);
    s.nl = max(dot(s.n, SunDirection.xyz), 0.0);
    s.nh = max(dot(s.n, normalize(s.view + SunDirection.xyz)), 0.0);
    s.edge = pow(1.0 - s.nv, 5.0);
    s.mirrored = reflect(-s.view, s.n);
    s.turn = length(fwidth(s.n));
    s.open = tint.a;
    return s;
}

// Reflections are stored as the root of a quarter, so that lamps may be brighter than white.
vec3 Reflection(samplerCube cube, vec3 direction) {
    vec3 stored = texture(cube, direction).rgb;
    return stored * stored * 4.0;
}

float Night() { return 1.0 - smoothstep(0.06, 0.20, AmbientAbove.g); }

// The bright horizon behind the camera: without it the side that a race shows would be in the sun's shade all the time.
// At night the lamps and windows along the road take its place.
vec3 FromBehind(Surface s) {
    return 0.30 * Horizon.rgb + Night() * vec3(0.20, 0.14, 0.10) * (0.6 + 0.4 * s.n.y);
}
vec3 Glance(Surface s, vec3 color) { return color * FromBehind(s) * (s.nv * s.nv * s.open); }

vec3 Metallic(Surface s, vec3 first, vec3 second, float sparkle) {
    vec3 sun = SunColor.rgb;
    vec3 c = mix(first * 0.5, first, s.nv) * (0.70 * Ambient(s.n) + 0.80 * sun * s.nl) * s.open;
    c += Soft(s.mirrored) * mix(first, second, 0.45) * (0.42 * s.nv + 0.12) * s.open;
    c += Glance(s, first);
    sparkle *= 1.0 - smoothstep(3.0, 7.0, s.distance);  // or it flickers
    c += sun * second * pow(s.nh, 22.0) * (0.20 + 0.6 * sparkle) * s.nl;
    vec3 around = Reflection(_SceneCube, s.mirrored);
#ifdef SIMPLE_GRAPHICS
    float coat = 0.10 + 0.80 * s.edge;
#else
    // A thick lacquer: it mirrors more, and the light of bright things spreads in it.
    float coat = 0.26 + 0.74 * s.edge;
    around += around * around * 0.25;
    // What it mirrors takes on the paint's hue, or a red car is pink under a blue sky; along the surface it stays clear.
    vec3 hue = (first + 0.02) / (max(first.r, max(first.g, first.b)) + 0.02);
    around *= mix(hue, vec3(1.0), 0.3 + 0.7 * s.edge);
#endif
    // The sun itself. Where the paint turns within a pixel its light is spread, or narrow edges would be rows of beads.
    float sharp = 1.0 / (1.0 + 350.0 * s.turn * s.turn);
    return c * (1.0 - coat) + around * coat * (0.35 + 0.65 * s.open) + 14.0 * sun * sharp * pow(s.nh, 1400.0 * sharp);
}

vec3 Matted(Surface s, vec3 first, vec3 second) {
    vec3 c = first * (0.9 * Ambient(s.n) + 0.8 * SunColor.rgb * s.nl) * s.open;
    c += Soft(s.mirrored) * (0.05 + 0.35 * s.edge) * s.open + Glance(s, first);
    return c + 0.10 * SunColor.rgb * second * pow(s.nh, 14.0) * s.nl;
}

// The stronger its colour and the darker it is, the less it shows of the sky: by day, red would be lilac and black light
// blue.
vec3 Chromed(Surface s, vec3 color) {
    vec3 c = 0.85 * Reflection(_SceneCube, s.mirrored) + 0.45 * Soft(s.mirrored);
    float most = max(color.r, max(color.g, color.b)), least = min(color.r, min(color.g, color.b));
    float strong = (most - least) / (most + 0.02), light = min(0.25 + 2.5 * most, 1.0);
    c = mix(c, vec3(dot(c, vec3(0.3, 0.5, 0.2))), 0.8 * max(strong, 1.0 - light));
    vec3 tint = mix((0.6 * color + 0.36) * light, (0.9 * color + 0.05) / (0.4 + 0.6 * most), strong);
    c *= mix(tint, vec3(1.0), s.edge) * (0.25 + 0.75 * s.open);
    return c + 0.08 * color * Ambient(s.n) + 8.0 * SunColor.rgb * pow(s.nh, 900.0);
}

// Plain parts: `reflecting` 0..1, `gloss` sharpens the sun's spot.
vec3 Plain(Surface s, vec3 color, float reflecting, float gloss) {
    vec3 c = color * (0.9 * Ambient(s.n) + 0.8 * SunColor.rgb * s.nl) * s.open * (1.0 - 0.7 * reflecting);
    vec3 around = mix(Soft(s.mirrored), Reflection(_SceneCube, s.mirrored), gloss);
    c += around * mix(0.04 * gloss + 0.4 * s.edge * gloss, 1.0, reflecting) * mix(vec3(1.0), color, reflecting) * s.open;
    return c + SunColor.rgb * pow(s.nh, mix(12.0, 300.0, gloss)) * gloss * gloss * gloss * s.nl;
}

// A dull surface throws light to all sides: below a tail one sees no more than the lower edge of a tyre.
// At night it needs some more light, a bluish one: it was lost in the car's shadow, and lamps alone make it brown.
// A low sun makes it brown, too, so it is nearly grey in any light.
vec3 Rubber(Surface s, vec3 color) {
    vec3 c = Plain(s, color, 0.0, 0.12) + color * (FromBehind(s) + Night() * vec3(0.06, 0.09, 0.13)) * s.open;
    return mix(c, vec3(dot(c, vec3(0.3, 0.5, 0.2))), 0.7);
}

vec4 Shown(Surface s, vec3 color) { return vec4(Finish(Haze(color, s.distance)), 1.0); }
