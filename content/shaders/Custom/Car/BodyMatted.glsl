#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Vinyls.glsl"
uniform vec4 _SecondColor;
uniform samplerCube _Cube;  // blurred surroundings

void main() {
    Surface s = See();
    vec4 vinyl = Vinyls();
    vec3 first = mix(Light(_Color.rgb), Light(vinyl.rgb), vinyl.a);
    vec3 sheen = Reflection(_Cube, s.mirrored) * Ambient(s.n) * (0.06 + 0.20 * s.edge) * s.open;
    Result = Shown(s, Matted(s, first, Light(_SecondColor.rgb)) + sheen);
}
