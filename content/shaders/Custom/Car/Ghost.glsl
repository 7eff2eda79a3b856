// Only the nearest surface shows: the first pass lays down depth, the second colours it.
#define FADES
#pass blend=multiply queue=transparent
#vertex
#include "Vertex.glsl"
#fragment
out vec4 Result;
void main() { Result = vec4(1.0); }
#pass blend=alpha depth=equal write=off queue=transparent
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform vec4 _Color;

void main() {
    Surface s = See();
    float rim = 0.35 + 0.65 * pow(1.0 - s.nv, 2.0);
    Result = vec4(_Color.rgb * vec3(0.55, 0.85, 1.0) * (0.6 + 0.4 * rim), _Color.a * rim);
}
