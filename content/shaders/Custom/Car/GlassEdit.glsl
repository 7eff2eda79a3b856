#pass blend=premultiplied write=off queue=transparent
// default _Alpha 0.8
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "VinylsEdit.glsl"
uniform vec4 _Color;
uniform float _Alpha;

void main() {
    Surface s = See();
    vec4 vinyl = Vinyls();
    vec3 tinted = Light(_Color.rgb) * 0.05 * (Ambient(s.n) + SunColor.rgb * s.nl);
    float alpha = mix(_Alpha, 1.0, vinyl.a);
    vec3 c = mix(tinted, Plain(s, Light(vinyl.rgb), 0.0, 0.3), vinyl.a);
    c += Reflection(_SceneCube, s.mirrored) * (0.05 + 0.85 * s.edge);
    Result = vec4(Finish(Haze(c, s.distance)) * alpha, alpha);
}
