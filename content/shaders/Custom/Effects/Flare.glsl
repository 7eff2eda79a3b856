#pass blend=add cull=none write=off queue=transparent
// A lamp's halo with a faint streak across.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 4) in vec2 Uv2;  // x: metres across
layout(location = 5) in vec4 VertexColor;
out vec2 corner;
out vec3 color;
void main() {
    corner = 2.0 * Uv - 1.0;
    vec4 p = View * ObjectToWorld * vec4(Position, 1.0);
    float far = length(p.xyz);
    color = VertexColor.rgb * VertexColor.a * exp(-far * Fog.w);
    p.xyz *= 1.0 - min(0.25 / far, 0.5);
    p.xy += 0.5 * corner * Uv2.x * (1.0 + 0.01 * far);
    gl_Position = Projection * p;
    // As deep as a place nearer by, or the lamp's own glass, the nose and the tail would cut it with a sharp edge.
    vec4 nearer = Projection * vec4(p.xyz * (1.0 - min(0.6 / far, 0.5)), 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#fragment
in vec2 corner;
in vec3 color;
out vec4 Result;
void main() {
    float r = length(corner), soft = max(1.0 - r, 0.0);
    float streak = exp(-abs(corner.y) * 34.0) * max(1.0 - abs(corner.x), 0.0);
    vec3 light = color * (0.55 * soft * soft * soft + 0.25 * streak * streak) + vec3(exp(-r * r * 90.0)) * color;
    Result = vec4(light, 0.0);
}
