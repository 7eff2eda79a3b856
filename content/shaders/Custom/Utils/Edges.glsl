#pass depth=always write=off
// The last pass over a 3D picture. Softens the steps of a picture that was drawn without smoothing, by mixing along
// its edges, and gives it the colours of its look. Picture and target are of one size.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform sampler2D _GradeTex;
uniform int _Smooths, _Grades;
out vec4 Result;
#include "Graded.glsl"

float Bright(vec3 c) { return dot(c, vec3(0.30, 0.59, 0.11)); }

vec3 Softened(vec3 own) {
    ivec2 last = textureSize(_MainTex, 0) - 1, at = ivec2(gl_FragCoord.xy);
    ivec2 below = max(at - 1, 0), above = min(at + 1, last);
    float middle = Bright(own);
    // Around the place: lower left, lower right, upper left, upper right.
    vec4 around = vec4(Bright(texelFetch(_MainTex, below, 0).rgb), Bright(texelFetch(_MainTex, ivec2(above.x, below.y), 0).rgb),
                       Bright(texelFetch(_MainTex, ivec2(below.x, above.y), 0).rgb), Bright(texelFetch(_MainTex, above, 0).rgb));
    float low = min(middle, min(min(around.x, around.y), min(around.z, around.w)));
    float high = max(middle, max(max(around.x, around.y), max(around.z, around.w)));
    if (high - low < max(0.05, 0.12 * high)) return own;

    vec2 along = vec2(around.x + around.y - around.z - around.w, around.y + around.w - around.x - around.z);
    along /= min(abs(along.x), abs(along.y)) + 0.03 * dot(around, vec4(1.0)) + 0.01;
    along = 0.4 * clamp(along, -4.0, 4.0) / vec2(last + 1);
    // Without its own share a dark square of three points would become an "x".
    vec3 mixed = 0.34 * own + 0.33 * (textureLod(_MainTex, uv - along, 0.0).rgb + textureLod(_MainTex, uv + along, 0.0).rgb);
    float bright = Bright(mixed);
    return bright < low || bright > high ? mix(own, mixed, 0.5) : mixed;  // it has left the edge
}

void main() {
    Result = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
    if (_Smooths == 1) Result.rgb = Softened(Result.rgb);
    if (_Grades == 1) Result.rgb = Graded(Result.rgb, _GradeTex);
}
