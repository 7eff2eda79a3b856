#pragma once

#include <string>

#include "engine/draw/Mesh.h"

// What a mesh holds, as text for the log.
namespace Game::MeshReport {

std::string Counts(const Engine::Mesh& mesh);
std::string Values(const Engine::Mesh& mesh);  // all of them

}  // namespace Game::MeshReport
