#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform sampler2D _MainTex;

void main() {
    Surface s = See();
    Result = Shown(s, Rubber(s, Light(texture(_MainTex, uv).rgb)));
}
