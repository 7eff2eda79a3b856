// The vertex half of everything on a car.
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
invariant gl_Position;  // several passes must meet at the same depth
out vec3 world;
out vec3 normal;
out vec2 uv;
out vec4 tint;  // alpha: how much light reaches this place

void main() {
    vec4 place = ObjectToWorld * vec4(Position, 1.0);
    world = place.xyz;
    // Wheels are stretched, so normals need the inverse of the scale; the length is taken out later.
    mat3 turn = mat3(ObjectToWorld);
    vec3 size = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
    normal = turn * (Normal / size);
    uv = Uv;
    tint = VertexColor;
    gl_Position = ViewProjection * place;
}
