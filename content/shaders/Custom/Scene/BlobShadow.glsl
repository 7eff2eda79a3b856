#pass blend=multiply write=off queue=ground
// The soft shadow under a car that has no shadow of its own.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
out vec2 place;
void main() {
    place = 2.0 * Uv - 1.0;
    gl_Position = ViewProjection * (ObjectToWorld * vec4(Position, 1.0));
}
#fragment
in vec2 place;
uniform float _Alpha;
// default _Alpha 0.82
out vec4 Result;
void main() {
    vec2 soft = smoothstep(1.0, 0.62, abs(place));
    Result = vec4(vec3(1.0 - _Alpha * soft.x * soft.y), 1.0);
}
