#pragma once

#include <any>

#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/ui/ScreenType.h"

namespace Game {

// What the opener of a screen hands over: none, an id, or a Ptr to a record. Read it with ScreenDataAs.
using ScreenData = std::any;

template <class T>
T ScreenDataAs(const ScreenData& data) {  // an empty T when there is none, or something else
    const T* value = std::any_cast<T>(&data);
    return value ? *value : T();
}

// Base of every full screen. A new screen stands behind the splash overlay until its set-up is done: it then sets
// IsInit and hides the overlay. One that comes back from below another hides it by itself.
class ScreenController : public Component {
public:
    virtual void Initialize(const ScreenData& data);
    virtual void Close();  // also brings back the screen below
    // Asked for while it is open. True when it takes the new data, and has to come up with them.
    virtual bool Renew(const ScreenData&) { return false; }

    bool IsInit() const { return isInited; }
    void SetInit(bool value) { isInited = value; }
    Task<> WaitInitialization();  // over at once when it is initialised

    ScreenType Type{};  // set by the root that opens it

    void OnEnabled() override;
    TYPE_OF(ScreenController, Component)

protected:
    bool isInited = false;
};

}  // namespace Game
