// The stickers of a body or a window, baked into one picture; alpha tells where there are any.
uniform vec4 _VinylColor;
uniform sampler2D _MainTex;
uniform mat4 _IdentityMatrix;

#ifdef EDIT
// One sticker is being moved: it lies between the baked pictures of those below and above it.
uniform sampler2D _BackTex;
uniform sampler2D _FrontTex;
uniform mat4 _RotateMatrix;

vec4 Over(vec4 below, vec4 above) {
    float alpha = above.a + below.a * (1.0 - above.a);
    return vec4(mix(below.rgb * below.a, above.rgb, above.a) / max(alpha, 0.001), alpha);
}

vec4 Vinyls() {
    vec2 own = (_RotateMatrix * vec4(uv, 0.0, 1.0)).xy;
    vec2 place = (_IdentityMatrix * vec4(uv, 0.0, 1.0)).xy;
    return Over(Over(texture(_BackTex, place), texture(_MainTex, own) * _VinylColor), texture(_FrontTex, place));
}
#else
vec4 Vinyls() { return texture(_MainTex, (_IdentityMatrix * vec4(uv, 0.0, 1.0)).xy) * _VinylColor; }
#endif
