#keyword CAR_SHADOWS
// The rendered shadows of cars, for a fragment half that takes them. A texture that isn't read costs nothing.
#ifdef CAR_SHADOWS
uniform sampler2D _ShadowsTex;     // white where one falls
uniform mat4 _ShadowsViewProjMat;  // zero while nobody draws them

// How much of the sun a car takes away.
float CarShadow(vec3 world) {
    if (_ShadowsViewProjMat[3][3] == 0.0) return 0.0;
    vec2 t = (_ShadowsViewProjMat * vec4(world, 1.0)).xy;
    vec2 inside = smoothstep(1.0, 0.9, abs(t));
    return inside.x * inside.y * texture(_ShadowsTex, 0.5 * t + 0.5).r;
}
#else
float CarShadow(vec3 world) { return 0.0; }
#endif
