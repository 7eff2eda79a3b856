#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/core/DateTime.h"

namespace Engine {

uint32_t SwapEndianness(uint32_t x);  // its four bytes the other way round

// UTC by a public time server. Waits for it, up to 3 seconds: for a worker. Throws when it can't be reached.
DateTime AskNetworkTime(const std::string& host);
DateTime ReadNetworkTime(std::span<const uint8_t, 48> reply);

}  // namespace Engine
