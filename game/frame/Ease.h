#pragma once

// Curves that shape a progress t from 0 to 1: slow at the start (In), at the end (Out) or at both. Nothing is clamped.
namespace Game::Ease {

float QuadIn(float t);
float QuadOut(float t);
float QuadInOut(float t);
float CubeIn(float t);
float CubeOut(float t);
float CubeInOut(float t);
float QuartIn(float t);
float QuartOut(float t);
float QuartInOut(float t);
float QuintIn(float t);
float QuintOut(float t);
float QuintInOut(float t);
float SineIn(float t);
float SineOut(float t);
float SineInOut(float t);
float CircIn(float t);  // not a number outside 0..1, like the next two
float CircOut(float t);
float CircInOut(float t);
float ExpoIn(float t);
float ExpoOut(float t);
float ExpoInOut(float t);
float BackIn(float t);  // a little beyond the ends
float BackOut(float t);
float BackInOut(float t);
float ElasticIn(float t);
float ElasticOut(float t);
float ElasticInOut(float t);
float BounceIn(float t);
float BounceOut(float t);
float BounceInOut(float t);

}  // namespace Game::Ease
