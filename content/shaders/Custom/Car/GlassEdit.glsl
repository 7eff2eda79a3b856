#define EDIT
#include "Glass.glsl"
