#pass
// A polished floor. "_ReflectionTex" is the scene drawn by the mirrored camera, as large as the screen or smaller.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 5) in vec4 VertexColor;  // rgb: own colour
out vec3 world, own;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    own = Light(VertexColor.rgb);
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
#include "CarShadows.glsl"
in vec3 world, own;
uniform sampler2D _MainTex;
uniform sampler2D _ReflectionTex;
uniform float _Mirror;  // share of the mirrored picture when looking straight down
uniform float _Graze;   // the same when looking along it
uniform float _Blur;    // how far a point's reflection spreads, in parts of the screen
uniform float _Glare;   // what the sun and lamps have beyond white, which the picture can't hold
uniform vec4 _Bays;     // for parking: their width, the first and the last line beside x 0, where they begin
// default _Mirror 0.12
// default _Graze 0.78
// default _Blur 0.004
// default _Glare 0.0
// default _Bays 0 0 0 0
out vec4 Result;

// How much of a pixel the lines between the bays cover: from afar they are thinner than one.
float Lines() {
    vec2 pixel = max(fwidth(world.xz), 0.002);
    float x = abs(world.x), line = clamp(floor(x / _Bays.x + 0.5), _Bays.y, _Bays.z), aside = abs(x - line * _Bays.x);
    return clamp((0.06 - aside) / pixel.x + 0.5, 0.0, 1.0) * min(1.0, 0.12 / pixel.x) *
           clamp((world.z - _Bays.w) / pixel.y + 0.5, 0.0, 1.0);
}

void main() {
    vec3 v = normalize(world - CameraPosition.xyz);
    float broad = texture(_MainTex, world.xz * 0.11).r, grain = texture(_MainTex, world.xz * 1.1).r;
    vec2 slope = texture(_MainTex, world.xz * 0.6).gb - 0.5;
    vec2 at = gl_FragCoord.xy * ScreenSize.zw + slope * _Blur;
    float spread = _Blur * (0.5 + broad);
    vec3 mirrored = 0.34 * texture(_ReflectionTex, at).rgb + 0.22 * texture(_ReflectionTex, at + vec2(0.0, spread)).rgb +
                    0.22 * texture(_ReflectionTex, at - vec2(0.0, spread)).rgb +
                    0.11 * texture(_ReflectionTex, at + vec2(spread, 0.0)).rgb + 0.11 * texture(_ReflectionTex, at - vec2(spread, 0.0)).rgb;
    mirrored += _Glare * smoothstep(0.5, 1.0, min(mirrored.r, min(mirrored.g, mirrored.b))) * vec3(1.0, 0.68, 0.3);
    vec3 ground = _Bays.x > 0.0 ? mix(own, vec3(0.41, 0.385, 0.345), Lines()) : own;
    float graze = 1.0 - max(-v.y, 0.0);
    float share = clamp(_Mirror + (_Graze - _Mirror) * graze * graze * graze, 0.0, 1.0) * (0.86 + 0.28 * broad);
    vec3 c = ground * (Ambient(vec3(0.0, 1.0, 0.0)) + 0.8 * SunColor.rgb * max(SunDirection.y, 0.0) * (1.0 - 0.85 * CarShadow(world))) * (0.72 + 0.26 * broad + 0.30 * grain);
    Result = vec4(mix(Finish(Air(c, world)), mirrored, share), 1.0);
}
