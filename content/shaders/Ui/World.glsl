#pass blend=alpha cull=none write=off queue=transparent
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
out vec2 uv;
out vec4 tint;
void main() {
    uv = Uv;
    tint = VertexColor;
    gl_Position = ViewProjection * ObjectToWorld * vec4(Position, 1.0);
}
#fragment
in vec2 uv;
in vec4 tint;
uniform sampler2D _MainTex;
out vec4 Result;
void main() { Result = texture(_MainTex, uv) * tint; }
