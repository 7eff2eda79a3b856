// The air that rushes past a car under nitro: short streaks on a shell around it, from the nose (v 1) to the tail.
#pass blend=add cull=none write=off queue=transparent
// default _AlphaMod 0
#vertex
#include "Vertex.glsl"
#fragment
in vec3 world;
in vec2 uv;
out vec4 Result;
uniform vec4 _Color;
uniform float _AlphaMod;

void main() {
    float line = uv.x * 34.0;
    float own = fract(sin(floor(line) * 12.9898) * 43758.5);  // each line has its own beat
    float across = 2.0 * fract(line) - 1.0;
    float way = fract((0.7 + 0.6 * own) * uv.y + (2.0 + 1.5 * own) * Time.x + 7.0 * own);
    float streak = smoothstep(0.5, 0.95, way) * smoothstep(1.0, 0.95, way) * max(1.0 - 4.0 * across * across, 0.0);
    float ends = smoothstep(0.0, 0.3, uv.y) * smoothstep(1.0, 0.8, uv.y);
    float high = smoothstep(0.0, 0.2, uv.x) * smoothstep(1.0, 0.8, uv.x);  // none along the ground
    float away = smoothstep(1.0, 5.0, distance(world, CameraPosition.xyz));  // from the bonnet they would be broad beams
    Result = vec4(_Color.rgb * (_Color.a * 5.0 * streak * ends * high * away * _AlphaMod), 1.0);
}
