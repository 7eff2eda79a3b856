#pass blend=premultiplied depth=always write=off queue=overlay
#vertex
layout(location = 0) in vec2 Position;  // pixels
layout(location = 1) in vec2 Uv;
layout(location = 2) in vec4 Tint;
uniform vec2 Size;
out vec2 uv;
out vec4 tint;
void main() {
    uv = Uv;
    tint = Tint;
    gl_Position = vec4(Position / Size * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
in vec2 uv;
in vec4 tint;
uniform sampler2D Picture;
uniform float IsPremultiplied;
out vec4 Result;
void main() {
    vec4 colour = texture(Picture, uv);
    colour.rgb *= mix(colour.a, 1.0, IsPremultiplied);
    Result = colour * vec4(tint.rgb, 1.0) * tint.a;
}
