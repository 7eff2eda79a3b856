// An edge point of a line, moved sideways so that the line faces the camera.
layout(location = 0) in vec3 Position;  // on the line
layout(location = 1) in vec3 Normal;    // the way of the line
layout(location = 3) in vec2 Uv;        // x: 0 to 1 along the line, y: the side, 0 or 1
layout(location = 4) in vec2 Uv2;       // x: width in metres
layout(location = 5) in vec4 VertexColor;
out float across;
out vec4 color;
void main() {
    across = 2.0 * Uv.y - 1.0;
    color = VertexColor;
    vec3 world = (ObjectToWorld * vec4(Position, 1.0)).xyz;
    vec3 way = (ObjectToWorld * vec4(Normal, 0.0)).xyz;
    // An orthographic camera looks along its forward axis everywhere, others from their place.
    vec3 sight = Projection[3][3] > 0.5 ? CameraForward.xyz : world - CameraPosition.xyz;
    vec3 side = cross(way, sight);
    float far = length(side);
    if (far > 0.0001) world += side / far * (0.5 * Uv2.x * across);
    gl_Position = ViewProjection * vec4(world, 1.0);
}
