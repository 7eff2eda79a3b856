#pass depth=always write=off
// A smaller copy; blurred along a way; nothing; mixed into the sharp picture, more with the distance.
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
void main() { Result = texture(_MainTex, uv); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
uniform vec4 _Parameter;  // x, y: one step in pixels
void main() { Result = Along(_Parameter.xy); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
void main() { Result = texture(_MainTex, uv); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
#include "Hidden/Masked.glsl"
uniform sampler2D _DepthTex;
uniform float _DepthLevel;  // 0: everything alike
void main() {
    float far = _DepthLevel > 0.0 ? pow(texture(_DepthTex, uv).r, 400.0 * _DepthLevel) : 1.0;
    Result = mix(texture(_CombTex, uv), texture(_MainTex, uv), texture(_MaskTex, uv).r * far);
}
