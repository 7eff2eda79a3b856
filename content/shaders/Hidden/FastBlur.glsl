#pass depth=always write=off
// A smaller copy, then blurred down, then across.
#vertex
#include "FullScreen.glsl"
#fragment
#include "Blurs.glsl"
void main() { Result = texture(_MainTex, uv); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Blurs.glsl"
uniform vec4 _Parameter;  // x: pixels of a step
void main() { Result = Along(vec2(0.0, _Parameter.x)); }
#pass depth=always write=off
#vertex
#include "FullScreen.glsl"
#fragment
#include "Blurs.glsl"
uniform vec4 _Parameter;
void main() { Result = Along(vec2(_Parameter.x, 0.0)); }
