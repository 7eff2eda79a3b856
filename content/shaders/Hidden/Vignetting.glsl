#pass depth=always write=off
// Pass 0 darkens the corners; pass 1 also brings in a blurred picture there; pass 2 does so as a lens would.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform float _Intensity;
out vec4 Result;
void main() {
    vec2 corner = (uv - 0.5) * 2.0;
    Result = texture(_MainTex, uv);
    Result.rgb *= 1.0 - _Intensity * dot(corner, corner) * 0.5;
}
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform sampler2D _VignetteTex;  // the blurred picture
uniform float _Intensity;
uniform float _Blur;             // 0 sharp, 1 the corners are all blurred
out vec4 Result;
void main() {
    vec2 corner = (uv - 0.5) * 2.0;
    float far = dot(corner, corner);
    Result = mix(texture(_MainTex, uv), texture(_VignetteTex, uv), clamp(_Blur * (0.25 + far), 0.0, 1.0));
    Result.rgb *= 1.0 - _Intensity * far * 0.5;
}
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex, _VignetteTex;
uniform float _Intensity, _Blur;
uniform float _Spread;     // how far from the corners the blur reaches: 1 to the middle
uniform float _Axial;      // how blurred red and blue are everywhere
uniform float _Luminance;  // 1: dark places stay sharp
out vec4 Result;
void main() {
    vec2 corner = (uv - 0.5) * 2.0;
    float far = dot(corner, corner) * 0.5;
    vec4 blurred = texture(_VignetteTex, uv);
    vec3 share = vec3(_Axial, 0.0, _Axial) + _Blur * clamp((far - 1.0 + _Spread) / max(_Spread, 0.01), 0.0, 1.0);
    share *= mix(1.0, dot(blurred.rgb, vec3(0.30, 0.59, 0.11)), _Luminance);
    Result = texture(_MainTex, uv);
    Result.rgb = mix(Result.rgb, blurred.rgb, clamp(share, 0.0, 1.0)) * (1.0 - _Intensity * far);
}
