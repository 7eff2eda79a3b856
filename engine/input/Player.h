#pragma once

#include <string>

#include "engine/input/Keys.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A player made by program, for tests and demonstrations: finds widgets by their names and touches them where they
// stand on the screen. What is covered, hidden or outside of the screen can't be pressed, as for any player; the error
// says what is in the way.
class Player {
public:
    // By name, or "Dialog/Close": the nearest below each named one. Active ones only; throws when there is none.
    static SceneObject& Find(const std::string& path);
    static bool Sees(const std::string& path);        // whether there is an active object of that name
    static bool Reads(const std::string& text);       // whether a visible label shows that text somewhere
    static Vector2 PlaceOf(const std::string& path);  // its middle, in pixels

    static void Press(const std::string& path);  // down, a moment, up
    static void Press(Key key);
    static void Drag(const std::string& path, Vector2 by, float seconds = 0.2f);  // canvas units
    static void Write(const std::string& text);                                   // with the keyboard

    // For what happens in between. Each takes one frame.
    static void Down(const std::string& path);
    static void Down(Vector2 pixel);  // on whatever is there
    static void Move(Vector2 pixel);
    static void Up();
    static void Wait(float seconds);
    static inline float frame = 0.02f;  // seconds
};

}  // namespace Engine
