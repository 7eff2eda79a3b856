#pass
// Slate panels between an orange strip of light above and a cool one at the floor.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;  // metres along the wall, metres above the floor
layout(location = 5) in vec4 VertexColor;
out vec3 world, normal, own;
out vec2 uv;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    normal = normalize(mat3(ObjectToWorld) * Normal);
    own = Light(VertexColor.rgb);
    uv = Uv;
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec3 world, normal, own;
in vec2 uv;
uniform sampler2D _MainTex;
uniform vec4 _Color, _SecondColor;  // of the upper and of the lower strip
uniform float _Height;              // of the upper strip, metres
// default _Color 1 0.56 0.24 1
// default _SecondColor 0.30 0.62 1 1
// default _Height 2.75
out vec4 Result;

// How much of a pixel a strip of light covers: it is about as thin as one, and edges of its own would jump.
float Covers(float low, float high) {
    float pixel = max(fwidth(uv.y), 1e-4), at = abs(uv.y);
    return clamp((at - low) / pixel + 0.5, 0.0, 1.0) - clamp((at - high) / pixel + 0.5, 0.0, 1.0);
}

void main() {
    vec3 v = normalize(world - CameraPosition.xyz);
    float grain = texture(_MainTex, uv * vec2(1.7, 0.11)).r;
    float panel = abs(fract(uv.x / 2.2) - 0.5) * 2.2, joint = smoothstep(1.075, 1.095, panel);
    float warm = exp(-1.15 * abs(uv.y - _Height)), cool = exp(-2.1 * abs(uv.y));
    vec3 light = 0.55 * Ambient(normal) + 1.5 * Light(_Color.rgb) * warm + 1.15 * Light(_SecondColor.rgb) * cool;
    vec3 c = own * light * (0.90 + 0.20 * grain) * (1.0 - 0.85 * joint);
    // Satin panels: the strips shine again, softly, where the eye would see them mirrored.
    float graze = pow(1.0 - max(dot(-v, normal), 0.0), 3.0);
    c += (Light(_Color.rgb) * warm * warm + Light(_SecondColor.rgb) * cool) * (0.05 + 0.5 * graze) * (0.7 + 0.5 * grain) * (1.0 - joint);
    vec3 shown = mix(Finish(c), Finish(vec3(2.0, 0.28, 0.005)), Covers(_Height - 0.035, _Height + 0.035));
    Result = vec4(mix(shown, Finish(vec3(0.6, 1.5, 2.7)), Covers(0.02, 0.055)), 1.0);
}
