#pragma once

#include "engine/ui/PointerEvents.h"
#include "game/Game.h"
#include "game/data/CarData.h"

namespace Game {

class StageView;

// The sticker that the player works on. A finger takes hold of it on the car itself; anywhere else the finger turns the
// car. Two fingers size and turn it; arrow keys move it, with Shift they size and turn it. Lies over a StageView.
class VinylTool : public Component, public PointerDownHandler, public DragHandler, public PointerUpHandler {
public:
    Ref<StageView> stage;
    float keySpeed = 200;  // pixels of the picture a second
    float padSpeed = 2;    // pixels of the picture for a canvas unit

    void Select(const Ptr<VinylItem>& vinyl);  // none: it becomes one picture with the others
    const Ptr<VinylItem>& Selected() const { return vinyl; }
    Ptr<VinylItem> At(Vector2 pixel) const;  // the uppermost sticker that is seen there; none

    void MoveVinyl(Vector2 canvasUnits);
    void ZoomVinyl(float factor);
    void RotateVinyl(float degrees);  // clockwise on the screen
    void TurnTo(float degrees);       // where its upper edge points on the screen: 0 up, 90 left
    float Turned() const;             // the same, as it is
    void FlipVinyl();
    void PaintVinyl(const std::string& paint);
    void ExchangeVinyl(const std::string& id);  // another picture at the same place
    void SwitchTarget();                        // from the body to the windows, or back

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(VinylTool, Component)

private:
    Vector2 PlaceAt(Vector2 pixel, bool& isFound) const;  // X and Y of a sticker whose middle lies there
    void Shown();                                         // after a change of its place, size or direction
    void TellMoved();                                     // once the player lets go of it
    bool IsPinched() const;                               // by the two fingers on the screen, or the wheel
    bool UseKeys();                                       // false: none is held
    Ptr<VinylItem> vinyl;
    Ptr<VinylItem> former;  // the same as it lay before it was switched: it goes back there
    Vector2 grip{0};        // from the finger to the sticker's middle
    int finger = 0;         // that grips it
    bool isGripped = false;
    bool hasSlipped = false;  // two fingers have moved since
    bool isMoved = false;     // and nobody was told yet
};

// The round pad beside the car: moves the sticker by small ways, and its ring turns it.
class PanelToMovedVinyl : public Component, public PointerDownHandler, public DragHandler, public PointerUpHandler {
public:
    Ref<VinylTool> tool;
    Ref<SceneObject> ring;  // its upper end is the handle
    Ref<SceneObject> held;  // is seen while a finger is on the pad

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override;  // also under a finger
    TYPE_OF(PanelToMovedVinyl, Component)

private:
    Vector2 FromMiddle(Vector2 pixel) const;  // share of its radius
    bool isUsingScaleAndRotation = false;     // the ring is held
};

}  // namespace Game
