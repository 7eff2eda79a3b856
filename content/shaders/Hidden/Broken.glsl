#pass
// Stands in for a material that can't be read.
#vertex
layout(location = 0) in vec3 Position;
void main() { gl_Position = ViewProjection * ObjectToWorld * vec4(Position, 1.0); }
#fragment
out vec4 Result;
void main() { Result = vec4(1.0, 0.0, 1.0, 1.0); }
