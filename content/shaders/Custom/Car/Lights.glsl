#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform sampler2D _MainTex;
uniform sampler2D _AuxTex;  // reflectance, gloss, glow
uniform int _IsGlow;

void main() {
    Surface s = See();
    vec3 color = Light(texture(_MainTex, uv).rgb);
    vec3 how = texture(_AuxTex, uv).rgb;
    float glow = how.b * (_IsGlow == 1 ? 2.6 : 0.10);
    Result = Shown(s, Plain(s, color, how.r, how.g) + color * glow);
}
