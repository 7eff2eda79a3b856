#pass blend=alpha cull=none write=off queue=ground
// Marks for a minigame on the ground, as bright by dusk as by day. Lie a little nearer than they stand, as lamps' light.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 5) in vec4 VertexColor;
out vec2 place;  // metres
out vec4 color;
void main() {
    place = Position.xz;
    color = VertexColor;
    vec4 p = View * ObjectToWorld * vec4(Position, 1.0);
    p.xyz *= 0.995;
    gl_Position = Projection * p;
}
#fragment
in vec2 place;
in vec4 color;
uniform float _Stripes;
// default _Stripes 0
// Slanting ones to the metre; 0: all is painted.
out vec4 Result;
void main() {
    float across = (place.x + place.y) * _Stripes, edge = max(fwidth(across), 0.001);
    float stripe = smoothstep(0.25 - edge, 0.25 + edge, abs(fract(across) - 0.5));
    Result = vec4(color.rgb, color.a * mix(1.0, stripe, step(0.001, _Stripes)));
}
