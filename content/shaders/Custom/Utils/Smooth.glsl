#pass depth=always write=off
// Softens the steps of a picture that was drawn without smoothing, by mixing along its edges.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
out vec4 Result;

float Bright(vec3 c) { return dot(c, vec3(0.30, 0.59, 0.11)); }

void main() {
    ivec2 last = textureSize(_MainTex, 0) - 1, at = ivec2(gl_FragCoord.xy);
    ivec2 below = max(at - 1, 0), above = min(at + 1, last);
    Result = texelFetch(_MainTex, at, 0);
    float middle = Bright(Result.rgb);
    // Around the place: lower left, lower right, upper left, upper right.
    vec4 around = vec4(Bright(texelFetch(_MainTex, below, 0).rgb), Bright(texelFetch(_MainTex, ivec2(above.x, below.y), 0).rgb),
                       Bright(texelFetch(_MainTex, ivec2(below.x, above.y), 0).rgb), Bright(texelFetch(_MainTex, above, 0).rgb));
    float low = min(middle, min(min(around.x, around.y), min(around.z, around.w)));
    float high = max(middle, max(max(around.x, around.y), max(around.z, around.w)));
    if (high - low < max(0.05, 0.12 * high)) return;

    vec2 along = vec2(around.x + around.y - around.z - around.w, around.y + around.w - around.x - around.z);
    along /= min(abs(along.x), abs(along.y)) + 0.03 * dot(around, vec4(1.0)) + 0.01;
    along = clamp(along, -6.0, 6.0) / vec2(last + 1);
    vec3 near = 0.5 * (texture(_MainTex, uv - along / 6.0).rgb + texture(_MainTex, uv + along / 6.0).rgb);
    vec3 far = 0.5 * near + 0.25 * (texture(_MainTex, uv - along / 2.0).rgb + texture(_MainTex, uv + along / 2.0).rgb);
    float bright = Bright(far);
    Result.rgb = bright < low || bright > high ? near : far;  // it has left the edge
}
