#pass blend=premultiplied write=off queue=transparent
// default _Alpha 0.8
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Vinyls.glsl"
uniform float _Alpha;

void main() {
    Surface s = See();
    vec4 vinyl = Vinyls();
    // Dark, as windows are; but a blue film shall look blue.
    vec3 film = Light(_Color.rgb);
    float saturation = 1.0 - min(film.r, min(film.g, film.b)) / max(max(film.r, max(film.g, film.b)), 0.001);
    vec3 tinted = film * mix(0.05, 0.3, smoothstep(0.4, 0.9, saturation)) * (Ambient(s.n) + SunColor.rgb * s.nl);
    // The lighter the film, the more one sees of the seats.
    float clear = (1.0 - _Alpha) * 3.1 * sqrt(dot(film, vec3(0.3, 0.6, 0.1)));
    float alpha = mix(1.0 - min(clear, 1.0), 1.0, vinyl.a);
    vec3 c = mix(tinted, Plain(s, Light(vinyl.rgb), 0.0, 0.3), vinyl.a);
    c += Reflection(_SceneCube, s.mirrored) * (0.05 + 0.85 * s.edge);
    Result = vec4(Finish(Haze(c, s.distance)) * alpha, alpha);
}
