#pass cull=none write=off queue=cutout
// Drawn after everything solid, so that it costs only the points where it is seen.
#vertex
layout(location = 0) in vec3 Position;
out vec3 direction;
void main() {
    direction = Position;
    vec4 p = ViewProjection * vec4(CameraPosition.xyz + Position, 1.0);
    gl_Position = vec4(p.xy, p.w * 0.999999, p.w);
}
#fragment
in vec3 direction;
uniform samplerCube _Sky;
out vec4 Result;
void main() {
    Result = vec4(texture(_Sky, direction).rgb, 1.0);
    if (Exposure.z > 0.5) Result.rgb *= 0.5 * inversesqrt(Exposure.x);  // about the light that gave this colour
}
