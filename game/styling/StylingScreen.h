#pragma once

#include <functional>

#include "engine/core/Events.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "game/data/CarData.h"
#include "game/data/ConfigStyling.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarChangedEvent : public Event {  // a styled car is worth another number of points
public:
    static constexpr const char* ID = "CarChanged";
    CarChangedEvent() : Event(ID) {}
};

// One choice of a strip: a paint, a rim, a size.
class ColorItemContext : public Context {
public:
    Property<Color> Value{Color{1, 1, 1}}, ValueSecond;  // a paint, and what it shines in
    Property<bool> IsPaint;
    Property<std::string> Text;         // of those that have neither colour nor picture
    Property<Ptr<Texture>> Car, Wheel;  // what it would look like: the whole car, or its front wheel
    Property<bool> IsCarShown, IsWheelShown;
    Property<bool> IsSelected;
    std::string id;
    std::function<void(ColorItemContext&)> click;
    void ShowPaint(const PaintConfig& paint);
    void OnClick() { click(*this); }
    TYPE_OF(ColorItemContext, Context)
};

void TellCarChanged();  // after each change of a look that is finished: raises the event and asks for a save

class StylingContext : public Context {
public:
    StylingContext() {
        ActiveItemIndex.Then([this](int index) { IsStripOpen = index != 0; });
    }
    Property<int> ActiveItemIndex;  // which strip is open; 0 for none
    Property<bool> IsStripOpen;
    Collection<ColorItemContext> Items;  // its choices
    TYPE_OF(StylingContext, Context)
};

// What the styling screens share: the car on its stage, a strip of choices that change it at once, and the way out.
class StylingScreen : public ScreenController {
public:
    Ref<SceneObject> strip;  // shows the choices

    void Initialize(const ScreenData& data) override;
    bool Renew(const ScreenData& data) override;
    void NextButtonHandler() { Step(1); }
    void PrevButtonHandler() { Step(-1); }
    Task<> OnHome();
    Task<> OnClickReturnToGarage();

    void OnEnabled() override;
    TYPE_OF(StylingScreen, ScreenController)

    static Task<> Open(Ptr<CarData> car);  // from the menu; the car stands ready when the overlay goes

protected:
    struct Choice {
        std::string id, text;
        Ptr<PaintConfig> paint;  // in place of a text
    };
    static List<Choice> PaintsWith(bool PaintConfig::* flag);
    void ShowChoices(int strip, const List<Choice>& choices, const std::string& current);
    // Puts a small picture on each choice, one a frame: of a copy of the car that `change` has given the choice.
    using Change = std::function<void(CarData& car, const std::string& id)>;
    enum class Detail { Car, Wheel };
    void ShowPictures(Detail detail, Change change);
    virtual void Apply(const std::string& id) = 0;  // the choice that was made
    virtual void OnLeaving() {}                     // while the car still stands there

    void KeepLook();                                      // bakes the pictures by which other screens and races show it
    MaterialData* FindMaterial(MaterialType type) const;  // none when the car has no such part
    ExternalPartData* FindPart(ExternalPartType type) const;
    Ptr<CarData> carData;
    Ptr<StylingContext> context;

private:
    Task<> Photograph(Detail detail, Change change);
    Task<> ShowSelected();
    void BringIntoView(const ColorItemContext& item);
    Started<> photographing;
    Task<> Leave();  // covered; the car is gone
    void Step(int by);
    void Select(ColorItemContext& item);
    int Selected() const;  // -1 for none
};

}  // namespace Game
