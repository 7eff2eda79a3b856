#pass depth=always write=off
// A smaller copy; blurred towards a point; mixed into the sharp picture, more with the distance from that point.
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
void main() { Result = texture(_MainTex, uv); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
uniform float _X, _Y;      // of the point, from the middle
uniform float _BlurWidth;  // length of the streaks, in hundredths of the way to the point
uniform int _Steps;
void main() {
    vec2 way = (uv - 0.5 - vec2(_X, _Y)) * (-0.01 * _BlurWidth) * 8.0;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < _Steps; ++i) sum += texture(_MainTex, uv + way * (float(i) / float(_Steps)));
    Result = sum / float(_Steps);
}
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
#include "Hidden/Masked.glsl"
uniform float _X, _Y, _BlurStrength;
void main() {
    float strength = clamp(length(uv - 0.5 - vec2(_X, _Y)) * _BlurStrength, 0.0, 1.0);
    Result = mix(texture(_CombTex, uv), texture(_MainTex, uv), strength * texture(_MaskTex, uv).r);
}
