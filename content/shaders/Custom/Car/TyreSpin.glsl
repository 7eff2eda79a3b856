#pass
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
uniform sampler2D _MainTex;  // lower half: the tyre; upper half: the same, blurred by its turning
uniform float _MoveDist;     // share of a turn
uniform int _Stage;          // 0 at rest .. 3 fast

void main() {
    Surface s = See();
    vec2 sharp = vec2(fract(uv.x + _MoveDist), uv.y * 0.5);
    // The seam of fract must not pick the smallest mip.
    vec3 c = textureGrad(_MainTex, sharp, dFdx(uv) * vec2(1.0, 0.5), dFdy(uv) * vec2(1.0, 0.5)).rgb;
    vec3 blurred = texture(_MainTex, vec2(uv.x, 0.5 + uv.y * 0.5)).rgb;
    Result = Shown(s, Rubber(s, Light(mix(c, blurred, clamp(float(_Stage) / 2.0, 0.0, 1.0)))));
}
