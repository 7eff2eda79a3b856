#pragma once

// All tasks and threads at once: for the loop, and for who waits for the background.
namespace Engine::Tasks {

bool AreThreadsAtWork();  // whether any of the background still has something to do
void StopWaiting();       // ends every task that waits for a point of the frame

}  // namespace Engine::Tasks
