// What the blurs share.
in vec2 uv;
uniform sampler2D _MainTex;
out vec4 Result;

// Seven reads along a way, given in pixels.
vec4 Along(vec2 way) {
    vec2 one = way / vec2(textureSize(_MainTex, 0));
    vec4 sum = 0.22 * texture(_MainTex, uv);
    sum += 0.19 * (texture(_MainTex, uv + one) + texture(_MainTex, uv - one));
    sum += 0.13 * (texture(_MainTex, uv + 2.0 * one) + texture(_MainTex, uv - 2.0 * one));
    return sum + 0.07 * (texture(_MainTex, uv + 3.0 * one) + texture(_MainTex, uv - 3.0 * one));
}
