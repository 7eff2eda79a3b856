#pass
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
out vec3 world;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 world;
uniform sampler2D _MainTex;  // green and blue: slope
uniform vec4 _Color;         // of deep water
// default _Color 0.10 0.30 0.36 1
out vec4 Result;
void main() {
    vec3 way = world - CameraPosition.xyz;
    float far = length(way);
    vec3 v = way / far;
    vec2 p = world.xz;
    float t = Time.x;
    vec2 slope = texture(_MainTex, p * 0.011 + t * vec2(0.006, 0.009)).gb +
                 texture(_MainTex, p.yx * 0.037 - t * vec2(0.017, 0.011)).gb - 1.0;
    // Far waves melt together: their slopes even out, what is left widens the sun's road.
    float rough = 1.0 / (1.0 + far * 0.0035);
    vec3 n = normalize(vec3(slope.x * rough * 0.95, 1.0, slope.y * rough * 0.95));
    float fresnel = 0.03 + 0.80 * pow(1.0 - max(dot(n, -v), 0.0), 4.0);
    vec3 r = reflect(v, n);
    r.y = abs(r.y);
    vec3 deep = Light(_Color.rgb) * (0.9 * AmbientAbove.rgb + 0.35 * SunColor.rgb * max(SunDirection.y, 0.0));
    float s = max(dot(r, SunDirection.xyz), 0.0);
    vec3 glitter = SunColor.rgb * (0.10 * pow(s, 24.0) + 1.5 * pow(s, 220.0));
    // By day rough water keeps a part of the sky for itself, most of the red: or the sea is as white as snow.
    vec3 sky = Soft(r) * mix(vec3(0.34, 0.32, 0.50), vec3(0.46, 0.70, 0.90), smoothstep(0.35, 0.65, AmbientAbove.g));
    Result = vec4(Finish(Air(mix(deep, sky, fresnel) + glitter, world)), 1.0);
}
