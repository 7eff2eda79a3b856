#pragma once

namespace Engine {

// Held while a scene is built. Meanwhile large blocks come from the system one by one and go back to it at once; else
// what is only needed for reading files would leave holes that the process keeps. Not for longer: frames would get
// slow. The last one to end also gives back what is free by then.
class LoadingMemory {
public:
    LoadingMemory();
    LoadingMemory(const LoadingMemory&) = delete;
    ~LoadingMemory();
    static void GiveBack();  // what is free now; takes some milliseconds
};

}  // namespace Engine
