#pass
// Asphalt with its lines, the light of the lamps on it, and their reflections.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;           // metres: sideways from the middle, along the road
layout(location = 4) in vec2 Uv2;          // the road's direction in radians, its bend ahead in 1/m, right positive
layout(location = 5) in vec4 VertexColor;  // a: 1 where street lamps stand
out vec3 world, normal;
out vec2 uv, direction;
out float lamps, bend;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    normal = normalize(mat3(ObjectToWorld) * Normal);
    uv = Uv;
    direction = vec2(sin(Uv2.x), cos(Uv2.x));
    bend = Uv2.y;
    lamps = VertexColor.a;
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
#include "CarShadows.glsl"
in vec3 world, normal;
in vec2 uv, direction;
in float lamps, bend;
uniform sampler2D _MainTex;
uniform sampler2D _SunTex;
uniform vec4 _Grain;  // how often it repeats in a metre, sideways and along the road; its strength
// default _Grain 0.43 0.31 1
out vec4 Result;

// 1 within half a line's width, softened over one pixel.
float Line(float distance, float half_, float pixel) {
    return clamp((half_ - abs(distance)) / pixel + 0.5, 0.0, 1.0) * min(1.0, 2.0 * half_ / pixel);
}

// Each lane was laid in stretches of its own length and tone, with tar where they meet.
float Age(vec2 pixel) {
    float lane = clamp(floor(uv.x / 3.5), -2.0, 1.0), stretch = 23.0 + 3.0 * lane;
    float along = (uv.y + 11.0 * lane) / stretch, tone = Hash(vec2(lane, floor(along))), x = abs(uv.x);
    float across = Line((along - floor(along + 0.5)) * stretch, 0.06, pixel.y);
    float border = 0.7 * Line(x - 3.5, 0.03, pixel.x) * step(0.6, tone);
    return (0.66 + 0.78 * tone * tone) * (1.0 - 0.6 * max(across, border) * step(x, 7.2));
}

const float LampSide = 7.2;

// Light from the nearest lamp of each side; they stand every 40 m, staggered.
float Pools() {
    vec2 ahead = mod(uv.y + vec2(0.0, 20.0), 40.0) - 20.0;  // right, left
    vec2 aside = uv.x + vec2(-LampSide, LampSide);
    vec2 square = ahead * ahead + aside * aside;
    return dot(1.0 / (1.0 + 0.03 * square), vec2(1.0));
}

// The mirrored lamps. Rough asphalt draws each reflection out towards the eye, until those of a row run together:
// a row of soft spots, written as the first waves of its series, has no seams.
float Mirrored(vec3 r) {
    float reach = LampHeight / max(r.y, 0.02);
    vec2 hit = uv + reach * vec2(dot(r.xz, vec2(direction.y, -direction.x)), dot(r.xz, direction));
    float strays = 0.5 * bend * reach * reach;  // the road doesn't go straight on
    hit.x -= strays;
    // Sharp streaks would wriggle like snakes through a bend: there they run out into a soft shine.
    float narrow = 0.7 + 0.034 * reach, wide = narrow + 1.2 * abs(strays), blur = exp(-0.0011 * reach * reach);
    vec2 aside = (hit.x - vec2(LampSide, -LampSide)) / wide;
    // The lamps of the left stand half a wave behind those of the right.
    float wave = cos(hit.y * (6.2832 / 40.0)), blur4 = blur * blur * blur * blur;
    vec2 row = max(1.0 + vec2(-1.8, 1.8) * (blur * wave) + 1.6 * blur4 * (2.0 * wave * wave - 1.0), 0.0);
    vec2 streak = exp(-aside * aside), core = streak * streak;  // a wide dim streak with a bright core
    core *= core;
    core *= core * streak;
    return dot((0.32 * streak + 0.85 * narrow / wide * core) * row, vec2(1.0)) * sqrt(narrow / wide);
}

// The sun that the town and the trees let through, from strips of 512 m below each other (tools/roads/Shadows.cpp).
float Shade(vec2 pixel) {
    float along = (uv.y + 320.0) / 512.0, strip = floor(along);
    vec2 at = vec2(along - strip, (strip * 80.0 + (uv.x + 10.0) * 4.0) / 560.0);
    float texels = clamp(max(pixel.x, pixel.y) * 4.0, 1.0, 4.0);
    float level = (texels - 1.0) * (8.0 - texels) / 6.0;  // its logarithm, near enough
    return Sunlit(textureLod(_SunTex, at, level).rg);
}

void main() {
    vec3 way = world - CameraPosition.xyz, n = normal;
    float far = length(way);
    vec3 v = way / far;
    vec2 pixel = max(fwidth(uv), 0.002);
    float x = abs(uv.x);

    float broad = texture(_MainTex, uv * vec2(0.05, 0.017)).r;
    float grain = 0.5 + _Grain.z * (dot(texture(_MainTex, uv * _Grain.xy).gb, vec2(1.0)) - 1.0);
    float near = max(1.0 - far * 0.011, 0.0);
    near *= near;
    float lane = abs(mod(x, 3.5) - 1.75);                       // from the lane's middle
    float tracks = max(1.0 - 2.5 * (lane - 0.78) * (lane - 0.78), 0.0);
    tracks *= tracks * step(x, 7.2);
    float dark = (1.0 - 0.20 * tracks) * (0.86 + 0.28 * broad) * (1.0 + 0.8 * (grain - 0.5) * near);
    dark *= 1.0 - 0.45 * smoothstep(7.7, 8.65, x);              // dust and shade below the barrier
    dark *= Age(pixel);
    vec3 own = vec3(0.052, 0.050, 0.052) * dark;

    float dash = clamp((1.5 - abs(mod(uv.y, 9.0) - 4.5)) / pixel.y + 0.5, 0.0, 1.0);
    dash = mix(dash, 0.333, clamp(pixel.y / 6.0, 0.0, 1.0));
    float white = max(Line(x - 3.5, 0.07, pixel.x) * dash, Line(x - 7.35, 0.075, pixel.x));
    float yellow = Line(x - 0.16, 0.06, pixel.x);
    float worn = 0.80 + 0.35 * grain * near - 0.25 * tracks;
    own = mix(own, vec3(0.60, 0.58, 0.55), white * worn);
    own = mix(own, vec3(0.62, 0.34, 0.030), yellow * worn);

    float dusk = Dusk() * lamps, sunny = Shade(pixel) * (1.0 - 0.75 * CarShadow(world));
    vec3 c = own * (Ambient(n) + 0.9 * SunColor.rgb * max(dot(n, SunDirection.xyz), 0.0) * sunny + LampLight * 1.1 * Pools() * dusk);

    vec3 r = reflect(v, n + vec3(grain - 0.5, 0.0, broad - 0.5) * 0.05 * near);
    float edge = 1.0 - max(dot(n, -v), 0.0), low = edge * edge, graze = low * low;
    float gloss = (1.0 - 0.5 * white) * (0.85 + 0.3 * broad);
    c += Soft(r) * 0.20 * graze * gloss;
    float s = max(dot(r, SunDirection.xyz), 0.0);
    s *= s;
    s *= s;
    float s2 = s * s, s4 = s2 * s2;
    c += SunColor.rgb * (0.030 * s2 + 0.10 * s4 * s4 * s4 * s2) * graze * gloss * sunny;
    if (dusk > 0.0) c += LampLight * (0.95 * Mirrored(r) * graze * low * gloss * dusk * dusk * exp(-far * 0.004) * smoothstep(2.0, 34.0, far));
    Result = vec4(Finish(Air(c, world)), 1.0);
}
