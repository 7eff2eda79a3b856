#pass blend=alpha write=off queue=ground
#vertex
layout(location = 0) in vec3 Position;
void main() { gl_Position = ViewProjection * ObjectToWorld * vec4(Position, 1.0); }
#fragment
uniform vec4 _Color;
out vec4 Result;
void main() { Result = _Color; }
