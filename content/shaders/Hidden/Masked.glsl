uniform sampler2D _CombTex;  // the sharp picture
uniform sampler2D _MaskTex;  // white where the blurred one shows
