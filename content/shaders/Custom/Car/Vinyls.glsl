// The stickers of a body or a window, baked into one picture; alpha tells where there are any.
uniform vec4 _Color;
uniform vec4 _VinylColor;
uniform sampler2D _MainTex;
uniform mat4 _IdentityMatrix;

// Baked onto the colour that lies below them, which is taken out again here: it would be mixed in twice.
vec4 Baked(sampler2D picture) {
    vec4 c = texture(picture, (_IdentityMatrix * vec4(uv, 0.0, 1.0)).xy);
    return vec4(clamp((c.rgb - _Color.rgb * (1.0 - c.a)) / max(c.a, 0.004), 0.0, 1.0), c.a);
}

#ifdef EDIT
// One sticker is being moved: it lies between the baked pictures of those below and above it.
#include "Sticker.glsl"
uniform sampler2D _BackTex;
uniform sampler2D _FrontTex;
uniform mat4 _RotateMatrix;

vec4 Over(vec4 below, vec4 above) {
    float alpha = above.a + below.a * (1.0 - above.a);
    return vec4(mix(below.rgb * below.a, above.rgb, above.a) / max(alpha, 0.001), alpha);
}

vec4 Vinyls() {
    vec4 own = Sticker(_MainTex, (_RotateMatrix * vec4(uv, 0.0, 1.0)).xy) * _VinylColor;
    return Over(Over(Baked(_BackTex), own), Baked(_FrontTex));
}
#else
vec4 Vinyls() { return Baked(_MainTex) * _VinylColor; }
#endif
