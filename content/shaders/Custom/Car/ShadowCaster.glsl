// White wherever the car is, seen from the shadow camera.
#pass
#vertex
layout(location = 0) in vec3 Position;
void main() { gl_Position = ViewProjection * ObjectToWorld * vec4(Position, 1.0); }
#fragment
out vec4 Result;
void main() { Result = vec4(1.0); }
