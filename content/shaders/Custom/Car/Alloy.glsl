vec3 Alloy(Surface s, vec3 color) {
    vec3 around = mix(Soft(s.mirrored), Reflection(_SceneCube, s.mirrored), 0.5);
    vec3 c = color * (0.75 * Ambient(s.n) + 0.8 * SunColor.rgb * s.nl) * s.open;
    c += around * (0.55 * color + 0.05 + 0.4 * s.edge) * s.open;
    return c + SunColor.rgb * (color + 0.1) * pow(s.nh, 90.0) * s.nl;
}
