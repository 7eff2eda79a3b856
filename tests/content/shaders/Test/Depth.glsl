#pass depth=always write=off
#vertex
layout(location = 0) in vec3 Position;
layout(location = 3) in vec2 Uv;
out vec2 uv;
void main() { uv = Uv; gl_Position = vec4(Position.xy, 0.0, 1.0); }
#fragment
in vec2 uv;
uniform sampler2D _DepthTex;
out vec4 Result;
void main() { Result = vec4(texture(_DepthTex, uv).rrr, 1.0); }
