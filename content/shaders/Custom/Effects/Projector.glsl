#pass blend=add write=off queue=transparent
// A picture that a lamp throws on what stands ahead of it. The engine draws the lit things again with it.
#vertex
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
uniform mat4 _ProjectorMatrix;
out vec4 place;
out vec3 world, normal;
void main() {
    world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    normal = mat3(ObjectToWorld) * Normal;
    place = _ProjectorMatrix * vec4(world, 1.0);
    gl_Position = ViewProjection * vec4(world, 1.0);
    gl_Position.z -= 0.00002 * gl_Position.w;  // a hair before the thing itself
}
#fragment
in vec4 place;
in vec3 world, normal;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform vec4 _ProjectorPlace;  // w: how far it reaches, metres
// default _Color 0.4 0.37 0.31 1
out vec4 Result;
void main() {
    vec3 at = place.xyz / place.w;
    if (place.w <= 0.0 || any(greaterThan(abs(at), vec3(1.0)))) discard;
    vec3 way = _ProjectorPlace.xyz - world;
    float far = length(way), fade = 1.0 - far / _ProjectorPlace.w;
    // A road is met at a low angle and still is well lit.
    float lit = smoothstep(0.0, 0.05, dot(normalize(normal), way) / far);
    vec2 edge = smoothstep(1.0, 0.2, abs(at.xy));
    vec4 thrown = texture(_MainTex, 0.5 * at.xy + 0.5) * _Color;
    Result = vec4(thrown.rgb * thrown.a * lit * fade * fade * edge.x * edge.y, 0.0)
           * exp(-distance(world, CameraPosition.xyz) * Fog.w);
}
