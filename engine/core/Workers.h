#pragma once

namespace Engine::Tasks {

bool AreThreadsAtWork();  // whether any of the background still has something to do

}  // namespace Engine::Tasks
