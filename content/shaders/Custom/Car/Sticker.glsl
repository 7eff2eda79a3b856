uniform float _IsClamped;

// Around a sticker its own picture is clear black, which would darken the edge.
vec4 Sticker(sampler2D picture, vec2 place) {
    vec4 c = texture(picture, place);
    vec4 own = vec4(min(c.rgb / max(c.a, 0.004), 1.0), c.a);
    // The smaller copies of a picture have some of it at their edge, which would go on over the whole car.
    if (_IsClamped > 0.5 && place != clamp(place, 0.0, 1.0)) own.a = min(own.a, textureLod(picture, place, 2.0).a);
    return own;
}
