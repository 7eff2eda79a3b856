#pragma once

#include <string>

#include "tools/cars/Colours.h"
#include "tools/cars/Source.h"
#include "tools/cars/Writer.h"

namespace Cars {

// Cuts a car out of its two solids and gathers the meshes that the game shows. Works on the half with x above zero.
class Builder {
public:
    Builder(const Source& source, int detail);  // detail 0: everything; 1: what races show, without small parts

    Writer paint, glass, exterior, interior, lights, lightsGlass;
    std::vector<Vector3> frontLights, rearLights;  // where they shine from, on the right half
    const Shape shape;
    Vector3 platePosition;
    Quaternion plateRotation;
    Vector3 Mouth(Vector2 exhaust) const;  // where its pipe ends, and its flame begins

private:
    struct PaintedCorner {
        Vector3 position, normal;
        Zone zone;
    };
    void CutCabin();
    void CutWheelArches();
    void CutBumpers();
    void AddBumperParts();
    void AddGuards(bool front);
    void CutWindows();
    void CutSideWindows();
    void CutWindscreen();
    void CutRearWindow();
    Skin CutPane(const Field& region);
    void AddPanel(const Panel& panel);
    Skin CutOut(const Panel& panel, const Field& outline);
    // Before the start a nose fills the picture; thin bars at the rear would blink all the way.
    bool IsSeenNear(const Panel& panel) const { return !detail || panel.face == Face::Front; }
    void AddSlats(const Panel& panel, const Skin& piece);
    void AddSignature(const Panel& panel, const Skin& piece, const Field& outline);
    Vector3 Locate(const Panel& panel, const Skin& piece, Vector2 wanted) const;
    void AddBulb(const Panel& panel, Vector3 at);
    void AddSeams();
    void AddArch(float axle, float radius, float width);
    void AddWheelTunnel(float axle, float radius, float width);
    void AddUnderside();
    void AddLip(float from, float to, float width, float thick, int edge);
    void AddSpoiler();
    void AddDetails();  // mirrors, handles, exhausts
    void AddMirror();
    void CutExhausts();
    void AddExhaust(Vector2 place);
    bool IsBeforePipe(Vector2 low, Vector2 high) const;  // what reaches from here to there: x and height
    void AddPlate();
    void AddInterior();
    void AddSteeringWheel();
    void AddPaint(const Skin& skin, const Field& solid);
    void AddPainted(PaintedCorner a, PaintedCorner b, PaintedCorner c);
    float LightOn(Vector3 p) const;
    void Paint();
    Vector2 Flat(Face face, Vector3 p) const;  // where a point lies on the unrolled nose, tail, side or top
    Field Outline(const Panel& panel) const;

    const Source& source;
    const int detail;
    const Field bodySolid, cabinSolid;
    Loft bodyLoft;
    Skin body, cabin;
    std::vector<PaintedCorner> painted;  // triangles, three corners each
};

Vector2 PaintUv(const Shape& shape, Vector3 p, Zone zone);  // p.x tells the side

}  // namespace Cars
