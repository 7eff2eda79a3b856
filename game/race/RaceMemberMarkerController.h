#pragma once

#include "engine/ui/Label.h"
#include "game/car/Car.h"
#include "game/rules/RaceData.h"

namespace Game {

// Over a rival, wherever he is on the screen: his name and place, and how far he is behind.
class RaceMemberMarkerController : public Component {
public:
    Ref<Label> Nickname, Text, place;
    Ref<SceneObject> group, plate;
    void Initialize(const Ptr<Car>& source, const Ptr<Car>& toCompare, const Ptr<RaceMember>& member);
    void OnLateFrame() override;
    TYPE_OF(RaceMemberMarkerController, Component)

private:
    bool IsNearestBehind(float gap) const;
    void ShowTexts(float gap);
    void Follow(float gap);
    bool IsCovered(Vector2 place, float gap);  // asked once a frame
    Weak<Car> Source, toCompare;
    bool isLeft = false;  // of the gauges, when he is behind
    bool isCovered = false;
};

// The jammer's aim: closes in while it is charged.
class JammerMarkerController : public Component {
public:
    float maxRectangleSize = 200, inputXOffsetSpeed = 100, aimSpeed = 150, maxOffsetDelta = 30;
    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(JammerMarkerController, Component)

private:
    float aimOffsetAngle = 0, inputXOffset = 0;
    Vector2 originalSize{0}, originalPosition{0};
};

// Follows the player's car across the screen.
class JammerTargetMarkerController : public Component {
public:
    float dumpening = 10;
    void OnFrame() override;
    TYPE_OF(JammerTargetMarkerController, Component)
};

}  // namespace Game
