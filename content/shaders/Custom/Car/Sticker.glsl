// Around a sticker its own picture is clear black, which would darken the edge.
vec4 Sticker(sampler2D picture, vec2 place) {
    vec4 c = texture(picture, place);
    return vec4(min(c.rgb / max(c.a, 0.004), 1.0), c.a);
}
