// The corner of a particle, turned to the camera; drawn longer along Normal, the way that it goes in a moment.
layout(location = 0) in vec3 Position;  // its middle
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;   // whole part: the corner, 0 or 1; the rest: a number of the particle's own
layout(location = 4) in vec2 Uv2;  // size in metres, angle
layout(location = 5) in vec4 VertexColor;
out vec2 corner, seed;
out vec4 color;
#ifdef CLOUD
out vec3 shaded, lit, sun;  // what shows away from the sun and towards it, and where that is for who looks
#else
out vec3 world;
#endif
void main() {
    corner = 2.0 * floor(Uv) - 1.0;
    seed = fract(Uv);
    color = VertexColor;
    vec3 middle = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    float size = Uv2.x;
#ifdef CLOUD
    middle.y += 0.2 * min(size, 3.0);  // it grows upwards, not into the road
    vec3 plain = Light(VertexColor.rgb);
    float way = distance(middle, CameraPosition.xyz);
    size *= smoothstep(1.5, 5.0, way);  // beside the camera a few would fill the picture, and cost as much
    shaded = Finish(Haze(plain * Ambient(-SunDirection.xyz), way));
    lit = Finish(Haze(plain * (Ambient(SunDirection.xyz) + 0.7 * SunColor.rgb), way));
    sun = mat3(View) * SunDirection.xyz;
#else
    world = middle;
#endif
    vec4 p = View * vec4(middle, 1.0);
    vec3 flight = (View * ObjectToWorld * vec4(Normal, 0.0)).xyz;
    vec2 seen = flight.xy - flight.z * p.xy / p.z;  // what comes nearer also moves outwards
    float far = length(seen), s = sin(Uv2.y), c = cos(Uv2.y);
    if (far > 0.001) {
        vec2 along = seen / far;
        p.xy += 0.5 * size * (corner.x * vec2(-along.y, along.x) + corner.y * along);
        p.xyz += 0.5 * corner.y * flight;
    } else
        p.xy += 0.5 * size * (mat2(c, s, -s, c) * corner);
    // Drawn a little nearer, on the same line of sight: or the road would cut clouds and glows along a straight line.
#ifdef CLOUD
    float before = 0.25 * min(size, 1.0);
#else
    float before = min(size * size, 1.5);  // the glow around a flame is much larger than its height over the road
#endif
    float away = length(p.xyz), nearer = min(before, 0.3 * away);
    gl_Position = Projection * vec4(p.xyz * (1.0 - nearer / max(away, 0.001)), 1.0);
}
