// The corner of a particle, turned to the camera; drawn longer along Normal, the way that it goes in a moment.
layout(location = 0) in vec3 Position;  // its middle
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;   // whole part: the corner, 0 or 1; the rest: a number of the particle's own
layout(location = 4) in vec2 Uv2;  // size in metres, angle
layout(location = 5) in vec4 VertexColor;
out vec2 corner, seed;
out vec4 color;
out vec3 world;
void main() {
    corner = 2.0 * floor(Uv) - 1.0;
    seed = fract(Uv);
    color = VertexColor;
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
#ifdef CLOUD
    world.y += 0.2 * min(Uv2.x, 3.0);  // it grows upwards, not into the road
#endif
    vec4 p = View * vec4(world, 1.0);
    vec2 way = (View * ObjectToWorld * vec4(Normal, 0.0)).xy;
    float far = length(way), s = sin(Uv2.y), c = cos(Uv2.y);
    if (far > 0.001) {
        vec2 along = way / far;
        p.xy += 0.5 * (Uv2.x * corner.x * vec2(-along.y, along.x) + (Uv2.x + far) * corner.y * along);
    } else
        p.xy += 0.5 * Uv2.x * (mat2(c, s, -s, c) * corner);
    // Drawn a little nearer, on the same line of sight: or the road would cut clouds and glows along a straight line.
    float away = length(p.xyz), nearer = min(0.25 * min(Uv2.x, 1.0), 0.3 * away);
    gl_Position = Projection * vec4(p.xyz * (1.0 - nearer / max(away, 0.001)), 1.0);
}
