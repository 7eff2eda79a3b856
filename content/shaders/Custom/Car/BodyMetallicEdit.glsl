#define EDIT
#include "BodyMetallic.glsl"
