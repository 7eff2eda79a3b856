#pass blend=premultiplied write=off queue=transparent
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"

void main() {
    Surface s = See();
    float red = tint.a;  // tail lenses are red, those in front clear
    s.open = 1.0;
    float alpha = mix(0.06, 0.20, red) + 0.4 * s.edge;
    vec3 c = vec3(0.16, 0.002, 0.002) * red * (Ambient(s.n) + SunColor.rgb * s.nl);
    vec3 around = Reflection(_SceneCube, s.mirrored) * (0.05 + 0.85 * s.edge) + 10.0 * SunColor.rgb * pow(s.nh, 1400.0);
    Result = vec4(Finish(c) * alpha + Finish(around) * 0.85, alpha);
}
