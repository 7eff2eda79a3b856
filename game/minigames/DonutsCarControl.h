#pragma once

#include <memory>

#include "game/car/CarControl.h"
#include "game/minigames/DonutsCarWheelsController.h"
#include "game/minigames/DonutsDrive.h"
#include "game/minigames/DonutsWay.h"

namespace Game {

class DonutsMinigameController;
class RacePhaseChangedEvent;

// Drives the car round its points: the figures say how fast, the way says where.
class DonutsCarControl : public CarControl {
public:
    DonutsDrive drive;

    void Init(const Ptr<Car>& owner) override;
    void SetWay(std::unique_ptr<DonutsWay> way);  // and stands at its beginning
    void InitModifiers() override;

    const DonutsWay& Way() const { return *way; }
    DonutsWay::Pose Pose() const { return way->At(drive.distance, drive.Distances()); }
    bool IsEight() const;
    bool IsHeld() const { return isHeld; }  // the player gives gas
    DonutsDrive::End HowItEnded() const { return end; }
    DonutsCarWheelsController& Wheels() const { return *wheels; }
    void DriveOntoCircle(Vector3 from, float share);

    void OnCreated() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnLateFrame() override {}  // no road, no borders
    TYPE_OF(DonutsCarControl, CarControl)

protected:
    void CalculateCarPhysics() override;

private:
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void TurnWheels(const DonutsWay::Pose& pose);
    void LeanBody(Quaternion lean);

    Ref<DonutsMinigameController> minigame;
    Ref<DonutsCarWheelsController> wheels;
    Ref<SceneObject> carBody;
    std::unique_ptr<DonutsWay> way;
    DonutsDrive::End end = DonutsDrive::End::None;
    bool isHeld = false;
};

}  // namespace Game
