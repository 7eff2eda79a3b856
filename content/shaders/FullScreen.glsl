// The vertex half of everything that is drawn over the whole picture.
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
out vec2 uv;
void main() {
    uv = Uv;
    gl_Position = vec4(Position.xy, 0.0, 1.0);
}
