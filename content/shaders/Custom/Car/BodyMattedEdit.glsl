#define EDIT
#include "BodyMatted.glsl"
