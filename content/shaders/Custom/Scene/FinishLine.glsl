#pass blend=alpha write=off queue=cutout
// The chequered line on the road. Far away its fields run into one tone and it fades: below a pixel it would blink.
#include "Scenery.glsl"
#vertex
layout(location = 0) in vec3 Position;  // z: along the road, from the middle of the line
layout(location = 3) in vec2 Uv;        // counts the fields
out vec2 field;
out vec3 light, air;
out vec2 seen;  // x: how much of the line is left, y: how clear the air is
void main() {
    vec3 middle = (ObjectToWorld * vec4(Position.xy, 0.0, 1.0)).xyz, reach = ObjectToWorld[2].xyz * Position.z;
    vec3 way = middle - CameraPosition.xyz;
    float high = 2.0 * length(reach) * abs(way.y) / (length(way) * max(Pixel(middle), 0.0001));  // pixels
    float wider = clamp(1.3 / max(high, 0.01), 1.0, 4.0);
    vec3 world = middle + wider * reach;
    field = Uv;
    light = Lit(vec3(0.0, 1.0, 0.0), 0.0);
    air = Air(vec3(0.0), world);
    seen = vec2((4.0 / wider - 1.0) / 3.0, exp(-distance(world, CameraPosition.xyz) * Fog.w));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec2 field;
in vec3 light, air;
in vec2 seen;
out vec4 Result;
void main() {
    vec2 pixel = max(fwidth(field), 0.0001), before = 0.5 * field - 0.25 * pixel, after = before + 0.5 * pixel;
    vec2 odd = 2.0 * (abs(fract(before) - 0.5) - abs(fract(after) - 0.5)) / pixel;
    float white = 0.5 - 0.5 * odd.x * odd.y;  // the share of white fields in this pixel
    vec3 c = mix(Light(vec3(0.09, 0.094, 0.11)) * light,
                 Light(vec3(0.95, 0.93, 0.90)) * (light + 0.17 + 0.65 * Dusk()), white);
    Result = vec4(Finish(c * seen.y + air), seen.x);
}
