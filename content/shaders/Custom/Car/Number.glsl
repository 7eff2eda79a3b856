#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform sampler2D _MainTex;
uniform sampler2D _NumTex;  // the text; its alpha alone counts

void main() {
    Surface s = See();
    vec3 color = mix(texture(_MainTex, uv).rgb, vec3(0.06, 0.07, 0.12), texture(_NumTex, uv).a);
    Result = Shown(s, Plain(s, Light(color), 0.0, 0.35));
}
