#pass depth=always write=off
// Down, then across.
#vertex
#include "FullScreen.glsl"
#fragment
#include "Blurs.glsl"
uniform float _Blur;  // one step, in parts of the picture
void main() { Result = Along(vec2(0.0, _Blur * float(textureSize(_MainTex, 0).y))); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Blurs.glsl"
uniform float _Blur;
void main() { Result = Along(vec2(_Blur * float(textureSize(_MainTex, 0).y), 0.0)); }
