// What every shader may use. The engine fills this block once for each camera, and the object's own uniforms
// before each draw. Colours outside are plain 8-bit values; a shader that lights squares them on reading (Light)
// and ends with Finish.
layout(std140) uniform Frame {
    mat4 ViewProjection;
    mat4 View;
    mat4 Projection;
    vec4 CameraPosition;   // w: 1 while a mirrored picture is drawn
    vec4 CameraForward;
    vec4 ScreenSize;       // width, height, 1/width, 1/height of the target
    vec4 Time;             // game seconds, real seconds, frame delta, unused
    vec4 SunDirection;     // towards the sun
    vec4 SunColor;
    vec4 AmbientAbove;
    vec4 AmbientBelow;
    vec4 Horizon;
    vec4 Fog;              // rgb haze, w density per metre (0: none)
    vec4 Exposure;         // x exposure, y saturation, z: 1 while reflections are drawn
};
uniform mat4 ObjectToWorld;

vec3 Light(vec3 plain) { return plain * plain; }

// How many metres a pixel is wide there.
float Pixel(vec3 world) {
    float ahead = max(dot(world - CameraPosition.xyz, CameraForward.xyz), 0.0);
    return 2.0 * ahead / (abs(Projection[1][1]) * ScreenSize.y);
}

// Blurred surroundings without a texture read.
vec3 Soft(vec3 d) {
    float s = max(dot(d, SunDirection.xyz), 0.0);
    s *= s;
    vec3 h = mix(1.25 * AmbientAbove.rgb, Horizon.rgb, 0.12 + 0.88 * s) + 0.16 * SunColor.rgb * s * s;
    vec3 c = mix(0.8 * AmbientBelow.rgb, h, smoothstep(-0.30, 0.06, d.y));
    return mix(c, 1.1 * AmbientAbove.rgb, smoothstep(0.02, 0.75, d.y));
}

vec3 Ambient(vec3 n) { return mix(AmbientBelow.rgb, AmbientAbove.rgb, 0.5 + 0.5 * n.y); }

vec3 Haze(vec3 c, float distance) { return mix(Fog.rgb, c, exp(-distance * Fog.w)); }

// From light to the plain colour that the screen shows. Reflections keep the light itself, as the root of a quarter.
vec3 Finish(vec3 c) {
    if (Exposure.z > 0.5) return sqrt(max(c * 0.25, 0.0));
    c = max(c * Exposure.x, 0.0);
    float grey = dot(c, vec3(0.30, 0.59, 0.11));
    c = max(mix(vec3(grey), c, Exposure.y), 0.0);
    return sqrt(c * (2.51 * c + 0.03) / (c * (2.43 * c + 0.59) + 0.14));
}
