#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Vinyls.glsl"
uniform vec4 _SecondColor;

void main() {
    Surface s = See();
    vec4 vinyl = Vinyls();
    vec3 chrome = Chromed(s, mix(Light(_Color.rgb), Light(_SecondColor.rgb), s.edge));
    Result = Shown(s, mix(chrome, Plain(s, Light(vinyl.rgb), 0.1, 0.8), vinyl.a));
}
