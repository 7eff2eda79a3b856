#pragma once

#include <string>

#include "engine/core/Cancellation.h"

namespace Engine {

class HttpError : public Error {
    using Error::Error;
};

struct HttpRules {
    size_t mostBytes = 8 << 20;  // a longer answer is an error
    bool allowsPlain = false;    // http:// too: for a server on the same machine
};

// What an address answers: a picture, a text. For use on another thread:
//
//     auto fetch = [url] { return HttpGet(url, Cancellation().Within(20)); };
//     std::string bytes = co_await OnThread(fetch);
//     Ptr<Texture> picture = Png::Decode(bytes, "avatar");
//
// Throws HttpError, also when the server refuses, and CancelledError when nobody waits any more.
std::string HttpGet(const std::string& url, const Cancellation& limit, const HttpRules& rules = {});

}  // namespace Engine
