// A look is 32 squares in a row: red to the right, green upwards, blue from square to square.
vec3 InSquare(float square, vec3 c, sampler2D look) {
    vec2 place = (0.5 + 31.0 * c.rg) / 32.0;
    return textureLod(look, vec2((square + place.x) / 32.0, place.y), 0.0).rgb;
}

// One read of the nearest square serves: what it changes there is added to the colour, so skies show no steps.
vec3 Graded(vec3 c, sampler2D look) {
    float square = floor(c.b * 31.0 + 0.5);
    return c + InSquare(square, c, look) - vec3(c.rg, square / 31.0);
}
