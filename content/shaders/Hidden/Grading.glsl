#pass depth=always write=off
// From the drawn colours to those of a look, or from one look to another: where the mask is white, and by the distance.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex, _GradeTex, _BlendTex, _MaskTex, _DepthTex;
uniform sampler2D _CurveTex;  // how much by the distance, from 0 to 100 m
uniform int _Fine, _Blends, _UsesDepth;
uniform float _Amount;
out vec4 Result;
#include "Graded.glsl"

vec3 Finely(vec3 c, sampler2D look) {
    float blue = 31.0 * clamp(c.b, 0.0, 1.0), square = min(floor(blue), 30.0);
    return mix(InSquare(square, c, look), InSquare(square + 1.0, c, look), blue - square);
}
vec3 Look(vec3 c, sampler2D look) { return _Fine == 1 ? Finely(c, look) : Graded(c, look); }

void main() {
    Result = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
    float amount = _Amount * texture(_MaskTex, uv).r;
    if (_UsesDepth == 1) {
        float metres = Projection[3][2] / (2.0 * texture(_DepthTex, uv).r - 1.0 - Projection[2][2]);
        amount *= texture(_CurveTex, vec2(0.01 * metres, 0.5)).r;
    }
    vec3 first = Look(Result.rgb, _GradeTex);
    Result.rgb = _Blends == 1 ? mix(first, Look(Result.rgb, _BlendTex), amount) : mix(Result.rgb, first, amount);
}
