#pass depth=always write=off
#vertex
layout(location = 0) in vec3 Position;
void main() { gl_Position = vec4(Position.xy, 0.0, 1.0); }
#fragment
uniform samplerCube _Cube;
uniform vec4 _Direction;
out vec4 Result;
void main() { Result = vec4(texture(_Cube, _Direction.xyz).rgb, 1.0); }
