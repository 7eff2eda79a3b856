#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform vec4 _Color;
uniform sampler2D _MainTex;  // alpha: where the caliper's colour goes

void main() {
    Surface s = See();
    vec4 part = texture(_MainTex, uv);
    vec3 color = Light(part.rgb) * mix(vec3(1.0), Light(_Color.rgb), part.a);
    Result = Shown(s, Plain(s, color, 0.25 * (1.0 - part.a), 0.45) + color * 0.12 * part.a);
}
