#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

namespace Game {

using namespace Engine;

// Base of the managers that stand once in the loaded scenes.
template <class T>
class Singleton : public Component {
public:
    // None, with a warning, when no scene holds one.
    static T* Instance() {
        if (!instance) instance = Scenes::FindFirst<T>();
        if (!instance) Log::Warning(std::string("No ") + T::TypeName + " instance set");
        return instance.Get();
    }
    static bool IsInstantiated() { return static_cast<bool>(instance); }

    void OnCreated() override { Instance(); }
    void OnDestroyed() override { instance = nullptr; }

private:
    inline static Ref<T> instance;
};

}  // namespace Game
