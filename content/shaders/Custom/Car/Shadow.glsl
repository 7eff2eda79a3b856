#pass blend=alpha write=off queue=ground
// Darkness on the ground below a car. It lies a little nearer than it stands, or bumps of the road would cut it.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
out vec2 uv;
out float strength;
void main() {
    uv = Uv;
    strength = VertexColor.a;
    vec4 p = View * ObjectToWorld * vec4(Position, 1.0);
    p.xyz *= 0.98;
    gl_Position = Projection * p;
}
#fragment
in vec2 uv;
in float strength;
uniform sampler2D _MainTex;
out vec4 Result;
void main() { Result = vec4(0.0, 0.0, 0.0, texture(_MainTex, uv).a * strength); }
