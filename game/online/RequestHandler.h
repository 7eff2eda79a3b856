#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"
#include "game/online/NetworkMessages.h"

namespace Game {

// What a caller holds after queueing a request. It is over when a reply came, when nothing helped, or when its time ran
// out while it still waited for its turn. Main thread only.
//     Ptr<RequestHandler> handler = NetworkManager::Instance()->Queue(request);
//     co_await handler->WaitInCoroutine();
//     auto reply = handler->GetResult<ResponseGetParameters>();  // none: no usable reply
class RequestHandler : public std::enable_shared_from_this<RequestHandler> {
public:
    RequestHandler(Ptr<Request> request, Cancellation limit) : request(std::move(request)), limit(std::move(limit)) {}
    const Ptr<Request> request;
    const Cancellation limit;  // runs from the moment of queueing

    void Start(std::function<std::string()> exchange);  // on a worker; gives the reply's text
    void Answer(std::string reply) {                    // at once
        result = std::move(reply);
        stage = Stage::Over;
    }
    void Drop() { stage = Stage::Dropped; }  // before it was sent
    bool IsDropped() const { return stage == Stage::Dropped; }
    bool IsCompleted() const { return stage >= Stage::Over || (stage == Stage::Queued && limit.IsCancelled()); }
    Task<> WaitInCoroutine();
    const std::string& GetResult() const { return result; }  // the reply's text; empty without one
    template <class T>
    Ptr<T> GetResult() const {
        auto reply = New<T>();
        return Read(*TypePointer<T>, reply.Get()) ? reply : Ptr<T>();
    }

private:
    enum class Stage { Queued, Running, Over, Dropped };
    Task<> Run(std::function<std::string()> exchange);
    bool Read(const Type& type, void* reply) const;
    Stage stage = Stage::Queued;
    Started<> task;
    std::string result;
};

}  // namespace Game
