#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "tools/cars/Proportions.h"

// What stands in content/Models/Cars/<id>.json; its README tells what each key does.
namespace Cars {

enum class Face { Front, Rear, Side, Top };
enum class PanelKind { Headlamp, Taillamp, Grille, Vent, Black };
enum class Signature { Loop, Line, Bars, Rings };  // the light by which a maker's cars are known
enum class SpoilerKind { None, Lip, Wing, Roof };

struct Panel {
    PanelKind kind = PanelKind::Grille;
    Face face = Face::Front;
    std::vector<Engine::Vector2> outline;  // convex
    float radius = 0;                      // of a round one
    float round = 0.012f;                  // radius of its corners
    float depth = 0.05f;
    int bars = 0;          // slats across a grille
    float lean = 0;        // of the slats
    bool upright = false;  // slats stand
    bool chrome = false;
    std::vector<Engine::Vector2> bulbs;
    float bulb = 0.026f;  // radius
};

struct Spoiler {
    SpoilerKind kind = SpoilerKind::None;
    float width = 0.9f;  // half width as a share of the car's
    float height = 0.2f, depth = 0.22f;
    float set = 0.1f;  // from the tail forwards to its middle
};

struct Source {
    Proportions shape;
    Signature signature = Signature::Loop;
    bool blackRoof = false;
    std::string seats = "3A3D44";
    float pillar = -0.35f;  // z of the pillar behind the door
    float doorFront = 0.75f, doorRear = -0.45f;
    std::vector<Panel> panels;
    Spoiler spoiler;
    std::vector<Engine::Vector2> exhausts;  // (x, height)
    float exhaust = 0.042f;                 // radius
    float splitter = 0.035f;                // how far the lip under the nose stands out
    float plate = 0;                        // height of the number plate's middle
    float lid = 0;                          // height of the lower edge of the boot's lid; 0: below the plate
    bool louvres = false;                   // slats instead of a rear window
    float bumperFront = -0.2f;              // upper edge of the bumpers, from the height of nose and tail
    float bumperRear = -0.5f;
    // What the forms of Bumpers.h add.
    bool fins = false, guards = false, rearGuards = false;
    float diffuser = 0;  // half the width of the dark field that its fins stand in
};

std::vector<Engine::Vector2> Ring(Engine::Vector2 middle, float radius, int corners);
Source ReadSource(const std::string& file);  // throws with the file's name

}  // namespace Cars
