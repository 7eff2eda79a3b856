#pass depth=always write=off
// The picture under a colour.
#vertex
#include "FullScreen.glsl"
#fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform vec4 _Overlay;
uniform float _Intensity;  // 1: only what the colour makes of the picture is left
uniform float _BlendMode;  // ScreenOverlay2::OverlayBlendMode
out vec4 Result;

vec4 Blend(vec4 below) {
    vec4 light = 1.0 - (1.0 - below) * (1.0 - _Overlay);
    if (_BlendMode < 0.5) return below + _Overlay;
    if (_BlendMode < 1.5) return light;
    if (_BlendMode < 2.5) return below * _Overlay;
    if (_BlendMode < 3.5) return mix(2.0 * below * _Overlay, 2.0 * light - 1.0, step(0.5, below));
    return _Overlay;
}
void main() {
    vec4 below = texture(_MainTex, uv);
    Result = mix(below, Blend(below), _Intensity);
}
