#pass
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;  // r: how strongly it shines in the dark, a: light of the street lamps
out vec2 uv;
out vec3 light, air;
out float clear;
void main() {
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz, n = normalize(mat3(ObjectToWorld) * Normal);
    float dusk = Dusk();
    uv = Uv;
    light = Ambient(n) + 0.85 * SunColor.rgb * max(dot(n, SunDirection.xyz), 0.0) + LampLight * VertexColor.a * dusk +
            2.1 * VertexColor.r * dusk;
    air = Air(vec3(0.0), world);
    clear = exp(-distance(world, CameraPosition.xyz) * Fog.w);
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec2 uv;
in vec3 light, air;
in float clear;
uniform sampler2D _MainTex;
out vec4 Result;
void main() { Result = vec4(Finish(Light(texture(_MainTex, uv).rgb) * light * clear + air), 1.0); }
