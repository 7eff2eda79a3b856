#define EDIT
#include "BodyChrome.glsl"
