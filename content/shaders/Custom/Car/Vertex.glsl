// The vertex half of everything on a car.
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec2 Uv;
layout(location = 5) in vec4 VertexColor;
#ifdef FADES
uniform vec4 _Color;
#endif
#ifdef GAPS
out float gap;  // between panels: how light it looks, as a share of the paint; 0 elsewhere
#endif
invariant gl_Position;  // several passes must meet at the same depth
out vec3 world;
out vec3 normal;
out vec2 uv;
out vec4 tint;  // alpha: how much light reaches this place

void main() {
    vec4 place = ObjectToWorld * vec4(Position, 1.0);
    world = place.xyz;
    // Wheels are stretched, so normals need the inverse of the scale; the length is taken out later.
    mat3 turn = mat3(ObjectToWorld);
    vec3 size = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
    normal = turn * (Normal / size);
    uv = Uv;
    tint = VertexColor;
#ifdef GAPS
    gap = 0.0;
    // Gaps between panels, rubbers and slats stay a pixel wide, or they would break into dashes. Gaps vanish when seen
    // along the paint or from far away; what is really open of their pixel darkens it.
    if (VertexColor.r + VertexColor.g + VertexColor.b < 2.9) {  // where to; of all else it is white
        bool isGap = distance(Uv, vec2(0.875, 0.625)) < 0.1, isSlat = Uv.y < 0.25;
        float own = isGap ? 0.004 : isSlat ? 0.007 : 0.0065;  // half of its width, in metres
        vec3 view = normalize(world - CameraPosition.xyz), out_ = normalize(normal);
        vec3 aside = normalize(turn * (2.0 * VertexColor.rgb - 1.0));
        vec3 flat_ = normalize(out_ - aside * dot(out_, aside));  // a slat is round
        float pixel = Pixel(world);
        // What is seen of its width, as a share; below zero from behind.
        float seen = -dot(flat_, view) / max(length(cross(cross(flat_, aside), view)), 0.1);
        float wider = clamp(0.6 * pixel / max(abs(seen), isGap ? 0.01 : 0.3) - own, 0.0, 0.030);
        if (isGap) gap = 0.88 - 0.76 * own / (own + wider);
        if (isSlat) {  // and the flatter, since far away it lies over its neighbours
            float share = own / (own + wider);  // of it that is really there
            tint.a *= share;
            normal = mix(flat_, out_, share * share);
        }
        if (isGap && (abs(seen) < 0.12 || pixel > 0.016)) wider = -own;
        place.xyz += wider * (aside + 0.3 * out_);
        if (!isGap) {  // along a surface no width helps: the far edge rises, and sinks beyond the horizon
            float rise = dot(aside, view) > 0.0 ? clamp(1.5 * pixel - 2.0 * (own + wider) * seen, 0.0, 0.030) : 0.0;
            place.xyz += flat_ * mix(-0.010, rise, smoothstep(-0.05, 0.0, seen));
        }
    }
#endif
    gl_Position = ViewProjection * place;
#ifdef FADES
    if (_Color.a < 0.01) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);  // out of the picture: unseen, it must not hide others
#endif
}
