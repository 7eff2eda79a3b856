#pass blend=multiply cull=none write=off queue=ground
// Rubber on the road: two darker edges, a little uneven.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
out vec2 place;
out float strength;
void main() {
    place = vec2(2.0 * Uv.x - 1.0, Uv.y);
    strength = VertexColor.a;
    gl_Position = ViewProjection * (ObjectToWorld * vec4(Position, 1.0));
}
#fragment
in vec2 place;
in float strength;
out vec4 Result;
void main() {
    float across = abs(place.x), profile = 0.75 + 0.25 * sin(place.x * 22.0);
    float rubber = smoothstep(1.0, 0.8, across) * mix(0.6, 1.0, across) * profile;
    Result = vec4(vec3(1.0 - 0.8 * strength * rubber), 1.0);
}
