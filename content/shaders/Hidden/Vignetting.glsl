#pass depth=always write=off
// Pass 0 darkens the corners; pass 1 also brings in a blurred picture there.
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
