#pass depth=always write=off
// A smaller copy; blurred down; blurred across; mixed into the sharp picture.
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
uniform vec4 _Parameter;  // x: pixels of a step
void main() { Result = Along(vec2(0.0, _Parameter.x)); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
uniform vec4 _Parameter;
void main() { Result = Along(vec2(_Parameter.x, 0.0)); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Hidden/Blurs.glsl"
#include "Hidden/Masked.glsl"
void main() { Result = mix(texture(_CombTex, uv), texture(_MainTex, uv), texture(_MaskTex, uv).r); }
