#pass blend=alpha write=off queue=cutout
// The chequered line on the road. It covers each pixel by as much as it fills of it, and far away it fades: otherwise
// it would blink where it is thinner than one.
#include "Scenery.glsl"
const vec2 Fields = vec2(14.0, 3.0);  // across the road and along it
#vertex
layout(location = 0) in vec3 Position;  // z: along the road, from the middle of the line
layout(location = 3) in vec2 Uv;        // counts the fields
out vec2 field;
out vec3 light, air;
out vec2 seen;  // x: how much of the line is left, y: how clear the air is
void main() {
    vec3 middle = (ObjectToWorld * vec4(Position.xy, 0.0, 1.0)).xyz, reach = ObjectToWorld[2].xyz * Position.z;
    vec3 way = middle - CameraPosition.xyz, up = normalize(ObjectToWorld[1].xyz);
    float high = 2.0 * length(reach) * abs(dot(way, up)) / (length(way) * max(Pixel(middle), 0.0001));  // pixels
    float wider = 1.0 + 3.0 / max(high, 0.25);  // room for pixels that it fills in part
    vec3 world = middle + wider * reach;
    field = vec2(Uv.x, (0.5 + wider * (Uv.y / Fields.y - 0.5)) * Fields.y);
    light = Lit(up, 0.0);
    air = Air(vec3(0.0), world);
    seen = vec2(clamp(4.0 * high - 1.0, 0.0, 1.0), exp(-distance(world, CameraPosition.xyz) * Fog.w));
    gl_Position = ViewProjection * vec4(world, 1.0);
}
#fragment
in vec2 field;
in vec3 light, air;
in vec2 seen;
out vec4 Result;
void main() {
    // Rows of a pixel or two would be seen in turns: there each pixel shows what two see.
    vec2 pixel = max(fwidth(field), 0.0001), around = pixel * clamp(2.0 * pixel.y, 0.5, 1.0);
    vec2 from = clamp(field - around, vec2(0.0), Fields), to = clamp(field + around, vec2(0.0), Fields);
    vec2 filled = 0.5 * (to - from) / around, odd = (abs(fract(0.5 * from) - 0.5) - abs(fract(0.5 * to) - 0.5)) / around;
    float cover = filled.x * filled.y, white = 0.5 - 0.5 * odd.x * odd.y / max(cover, 0.0001);
    vec3 c = mix(Light(vec3(0.09, 0.094, 0.11)) * light,
                 Light(vec3(0.95, 0.93, 0.90)) * (light + 0.17 + 0.65 * Dusk()), white);
    Result = vec4(Finish(c * seen.y + air), seen.x * cover);
}
