#pass blend=alpha cull=none write=off queue=ground
// An arrow of a row that lies on the road. From afar, where it would be thinner than a pixel and flicker, it is drawn
// longer and paler: then the row is a band.
#vertex
layout(location = 0) in vec3 Position;
out float strength;
void main() {
    vec4 back = ViewProjection * ObjectToWorld * vec4(0.0, 0.0, -0.15, 1.0);
    vec4 front = ViewProjection * ObjectToWorld * vec4(0.0, 0.0, 0.15, 1.0);
    float high = abs(front.y / max(front.w, 0.1) - back.y / max(back.w, 0.1));  // half the window's height is 1
    float longer = clamp(0.012 / max(high, 0.0001), 1.0, 12.0);
    strength = 1.0 / sqrt(longer);
    gl_Position = ViewProjection * ObjectToWorld * vec4(Position.xy, Position.z * longer, 1.0);
}
#fragment
in float strength;
out vec4 Result;
void main() { Result = vec4(0.10, 0.78, 1.0, strength); }
