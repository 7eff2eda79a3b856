// The stickers of a body or a window, baked into one picture; alpha tells where there are any.
uniform vec4 _VinylColor;
uniform sampler2D _MainTex;
uniform mat4 _IdentityMatrix;

vec4 Vinyls() { return texture(_MainTex, (_IdentityMatrix * vec4(uv, 0.0, 1.0)).xy) * _VinylColor; }
