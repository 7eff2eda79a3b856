#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
#include "Alloy.glsl"
uniform vec4 _FirstColor;
uniform vec4 _SecondColor;
uniform sampler2D _MaskTex;  // red: first colour, green: second; neither: bare dark metal

void main() {
    Surface s = See();
    vec2 share = texture(_MaskTex, uv).rg;
    vec3 color = Light(_FirstColor.rgb) * share.r + Light(_SecondColor.rgb) * share.g +
                 vec3(0.02) * max(1.0 - share.r - share.g, 0.0);
    Result = Shown(s, Alloy(s, color));
}
