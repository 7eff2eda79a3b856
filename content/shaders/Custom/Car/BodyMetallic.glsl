#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Vinyls.glsl"
uniform vec4 _SecondColor;
uniform sampler2D _SparkTex;

void main() {
    Surface s = See();
    vec4 vinyl = Vinyls();
    vec3 first = mix(Light(_Color.rgb), Light(vinyl.rgb), vinyl.a);
    vec3 second = mix(Light(_SecondColor.rgb), Light(vinyl.rgb), vinyl.a);
#ifdef SIMPLE_GRAPHICS
    float sparkle = 0.2;
#else
    float sparkle = texture(_SparkTex, uv * 64.0).r * (1.0 - 0.7 * vinyl.a);
#endif
    Result = Shown(s, Metallic(s, first, second, sparkle));
}
