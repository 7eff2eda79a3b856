#pass
#define GAPS
#vertex
#include "Vertex.glsl"
#fragment
#include "Paint.glsl"
in float gap;
uniform vec4 _Color;         // of the paint around gaps
uniform int _PaintType;      // its finish, as PaintType counts them: 2 matted, 3 chrome
uniform sampler2D _MainTex;
uniform sampler2D _AuxTex;   // reflectance, gloss, glow
uniform sampler2D _MaskTex;  // white where chrome turns black on request
uniform int _IsMatted;

void main() {
    Surface s = See();
    if (gap > 0.0) {  // lit as the paint is, or a gap in the shade would shine
        vec3 around = Light(_Color.rgb);
        vec3 paint = _PaintType == 2   ? Matted(s, around, around)
                     : _PaintType == 3 ? Chromed(s, around)
                                       : Metallic(s, around, around, 0.0);
        Result = Shown(s, paint * gap);
        return;
    }
    vec3 color = Light(texture(_MainTex, uv).rgb);
    vec3 how = texture(_AuxTex, uv).rgb;
    float blackened = _IsMatted == 1 ? texture(_MaskTex, uv).r : 0.0;
    color = mix(color, vec3(0.012), blackened);
    how = mix(how, vec3(0.03, 0.35, 0.0), blackened);
    // On black slats that are round within a few pixels a sharp line of sun would break into dashes.
    how.g *= 1.0 - (1.0 - how.r) * smoothstep(0.04, 0.20, s.turn);
    Result = Shown(s, Plain(s, color, how.r, how.g) + color * how.b * 2.6);
}
