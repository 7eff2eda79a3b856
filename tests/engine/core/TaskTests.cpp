#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>

#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include "engine/core/ThreadPool.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"

using namespace Engine;

namespace {

int guards = 0;
struct Guarded {
    Guarded() { ++guards; }
    ~Guarded() { --guards; }
};

class Worker : public Component {
public:
    std::string text = "still here, and long enough to live on the heap";
    std::string read;
    std::vector<std::string> steps;

    Task<> Member() {
        struct Reader {
            Worker* worker;
            std::string* out;
            ~Reader() { *out = worker->text; }
        } reader{this, &seen};
        co_await NextFrame();
        co_await NextFrame();
        steps.push_back("never");
    }
    Task<> DestroyOwner() {
        Guarded guarded;
        co_await NextFrame();
        Object().DestroyNow();
        steps.push_back("went on");
        seen = text;
        co_await NextFrame();
        seen = "too far";
    }
    void OnFrame() override {
        if (auto begins = std::exchange(task, nullptr)) StartTask(begins);
    }
    std::function<Task<>()> task;
    static std::string seen;
    TYPE_OF(Worker, Component)
};
std::string Worker::seen;
FIELDS(Worker)

class TaskTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        guards = 0;
        faults.clear();
        Log::SetPrinting(false);
        callback = Log::AddCallback([this](const std::string& text, const std::string&, Log::Type type) {
            if (type == Log::Type::Exception) faults.push_back(text);
        });
        worker = SceneObject::Make("worker").Add<Worker>();
    }
    void TearDown() override {
        Log::RemoveCallback(callback);
        Log::SetPrinting(true);
        Loop::Reset();
        EXPECT_EQ(guards, 0) << "a frame was not freed";
    }
    void Frame(int count = 1) { Loop::Advance(0.02f, count); }
    Ref<Worker> worker;
    std::vector<std::string> faults;
    int callback = 0;
};

Task<int> Five() { co_return 5; }
Task<> Fault(bool later) {
    if (later) co_await NextFrame();
    throw std::runtime_error(later ? "later" : "at once");
}

TEST_F(TaskTest, RunsToItsFirstWaitInsideTheStart) {
    int step = 0;
    auto task = [&]() -> Task<> {
        step = 1;
        co_await NextFrame();
        step = 2;
    };
    auto handle = worker->StartTask(task);
    EXPECT_EQ(step, 1);
    EXPECT_FALSE(handle.Done());
    Frame();
    EXPECT_EQ(step, 2);
    EXPECT_TRUE(handle.Done());

    worker->task = task;  // started by a frame callback it waits for the next frame too
    Frame();
    EXPECT_EQ(step, 1);
    Frame();
    EXPECT_EQ(step, 2);
}

TEST_F(TaskTest, StoppingItselfLetsTheStepGoOnToItsNextWait) {
    int step = 0;
    int64_t start = Time::FrameCount();
    auto task = [&]() -> Task<> {
        Guarded guarded;
        worker->StopAllTasks();
        step = 1;
        co_await Five();  // no real wait
        step = 2;
        co_await NextFrame();
        step = 3;
    };
    worker->StartTask(task);
    worker->StartTask([&]() -> Task<> {
        co_await Until([&] {
            worker->StopAllTasks();
            return Time::FrameCount() > start + 3;
        });
        step = 4;
    });
    Frame(5);
    EXPECT_EQ(step, 2);
}

TEST_F(TaskTest, DestroyingItsOwnerLeavesTheBodyReadable) {
    Hold<Worker> body = worker.Get();
    worker->StartTask(worker->DestroyOwner());
    Frame();
    EXPECT_FALSE(worker);
    EXPECT_EQ(body->steps, std::vector<std::string>{"went on"});
    body = nullptr;
    Frame(3);
    EXPECT_EQ(Worker::seen, "still here, and long enough to live on the heap");
}

TEST_F(TaskTest, MemberTaskOfADestroyedObjectIsDroppedWithItsOwnerAlive) {
    Worker& other = SceneObject::Make("other").Add<Worker>();
    auto handle = worker->StartTask(other.Member());
    other.Object().DestroyNow();
    Worker::seen = "";
    Frame(3);
    EXPECT_TRUE(handle.Done());
    EXPECT_EQ(Worker::seen, "still here, and long enough to live on the heap");
}

TEST_F(TaskTest, WhoWaitsForAStoppedTaskIsDroppedAndAFinishedOneAnswersAll) {
    bool after = false;
    auto forever = worker->StartTask([]() -> Task<> {
        for (;;) co_await NextFrame();
    });
    auto early = worker->StartTask([&, forever]() -> Task<> {
        Guarded guarded;
        co_await forever;
        after = true;
    });
    forever.Stop();
    auto late = worker->StartTask([&, forever]() -> Task<> {
        co_await forever;
        after = true;
    });
    EXPECT_TRUE(early.Done() && late.Done());
    auto broken = worker->StartTask(Fault(false));  // it has no value to go on with
    worker->StartTask([&, broken]() -> Task<> {
        co_await broken;
        after = true;
    });
    auto five = worker->StartTask([]() -> Task<int> {
        co_await NextFrame();
        co_return 5;
    });
    int sum = 0;
    for (int i = 0; i < 3; ++i)
        worker->StartTask([&, five]() -> Task<> {
            int value = co_await five;
            sum += value;
        });
    Frame();
    EXPECT_EQ(sum, 15);
    EXPECT_FALSE(after);
}

TEST_F(TaskTest, FaultsAreToldOnceAndOthersGoOn) {
    bool other = false, caught = false;
    worker->StartTask(Fault(false));
    worker->StartTask(Fault(true));
    worker->StartTask([&]() -> Task<> {
        try {
            co_await Fault(true);
        } catch (const std::runtime_error&) {
            caught = true;
        }
        co_await NextFrame();
        other = true;
    });
    Frame(3);
    EXPECT_EQ(faults, (std::vector<std::string>{"at once", "later"}));
    EXPECT_TRUE(caught && other);
}

// A screen that opens switches off the one before, whose task opens it. If it then can't be built, somebody must hear.
TEST_F(TaskTest, AFaultIsToldAlsoWhenItsOwnStepStoppedTheTask) {
    worker->StartTask([&]() -> Task<> {
        co_await NextFrame();
        worker->Object().SetActive(false);
        co_await Fault(false);
    });
    Frame(2);
    EXPECT_EQ(faults, std::vector<std::string>{"at once"});
}

Task<int> Deep(int depth) {
    Guarded guarded;
    if (depth == 0) {
        co_await NextFrame();
        co_return 0;
    }
    int below = co_await Deep(depth - 1);
    co_return below + 1;
}

TEST_F(TaskTest, ManyAndDeepCallsKeepTheStackFlat) {
    int sum = 0, depth = 0;
    worker->StartTask([&]() -> Task<> {
        for (int i = 0; i < 100000; ++i) {
            int five = co_await Five();
            sum += five;
        }
    });
    EXPECT_EQ(sum, 500000);
    worker->StartTask([&]() -> Task<> { depth = co_await Deep(5000); });
    worker->StartTask([&]() -> Task<> { depth = co_await Deep(4000); }).Stop();
    Frame();
    EXPECT_EQ(depth, 5000);
}

TEST_F(TaskTest, GameSecondsStandStillAtScaleZero) {
    std::vector<std::string> order;
    Time::SetScale(0);
    worker->StartTask([&]() -> Task<> {
        co_await Seconds(0.05f);
        order.push_back("game");
    });
    worker->StartTask([&]() -> Task<> {
        co_await RealSeconds(0.05f);
        order.push_back("real");
    });
    worker->StartTask([&]() -> Task<> {
        co_await EndOfFrame();
        order.push_back("end");
    });
    Frame(5);
    EXPECT_EQ(order, (std::vector<std::string>{"end", "real"}));
    Time::SetScale(1);
    Frame(3);
    EXPECT_EQ(order.back(), "game");
}

TEST_F(TaskTest, ThreadsReturnToTheMainThreadOrToNobody) {
    int value = 0;
    bool fault = false;
    worker->StartTask([&]() -> Task<> {
        value = co_await OnThread([text = std::string("a text that is long enough to need memory")] {
            return static_cast<int>(text.size());
        });
        try {
            co_await OnThread([] { throw std::runtime_error("on a thread"); });
        } catch (const std::runtime_error&) {
            fault = true;
        }
    });
    Worker& gone = SceneObject::Make("gone").Add<Worker>();
    gone.StartTask([&]() -> Task<> {
        auto text =
            co_await OnThread([text = std::string("work whose owner dies meanwhile, long enough")] { return text; });
        value = static_cast<int>(text.size());
    });
    gone.Object().DestroyNow();
    for (int i = 0; i < 2; ++i) {  // one piece of work after the other
        Tasks::FinishThreads();
        Frame();
    }
    EXPECT_EQ(value, 41);
    EXPECT_TRUE(fault);
}

TEST(ThreadPools, WorkIsDoneWhereTheMachineGivesNoMoreThreads) {
    pthread_attr_t usual, endless;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&endless);
    pthread_attr_setstacksize(&endless, size_t{1} << 50);  // no machine has room for such a thread
    for (int begun : {0, 1}) {
        std::atomic<int> done = 0;
        std::atomic<bool> isHeld = begun > 0;
        ThreadPool pool(4);
        auto work = [&] {
            isHeld.wait(true);
            ++done;
        };
        for (int i = 0; i < begun; ++i) pool.Send(work);
        pthread_setattr_default_np(&endless);
        EXPECT_NO_THROW(pool.Send(work)) << begun;
        pthread_setattr_default_np(&usual);
        isHeld = false;
        isHeld.notify_all();
        pool.Finish();
        EXPECT_EQ(done, begun + 1);
    }
}

TEST_F(TaskTest, ActiveFlagEndsTasksAndEnabledFlagDoesNot) {
    int frames = 0;
    auto count = [&]() -> Task<> {
        for (;;) {
            co_await NextFrame();
            ++frames;
        }
    };
    worker->StartTask(count);
    worker->SetEnabled(false);
    Frame(2);
    EXPECT_EQ(frames, 2);
    worker->Object().SetActive(false);
    bool goesOn = false;
    Worker& waiting = SceneObject::Make("waiting").Add<Worker>();
    auto never = worker->StartTask(count);  // nothing runs on an inactive object, and who waits goes on
    waiting.StartTask([&, never]() -> Task<> {
        co_await never;
        goesOn = true;
    });
    worker->Object().SetActive(true);
    Frame(2);
    EXPECT_EQ(frames, 2);
    EXPECT_TRUE(goesOn);
}

TEST_F(TaskTest, WhatNobodyOwnsEndsWithTheGameThatBeganIt) {
    bool isLate = false;
    auto task = [](bool& isLate) -> Task<> {
        co_await NextFrame();
        isLate = true;
    };
    Frame();
    Tasks::StartFree(task(isLate));
    int64_t frame = Time::FrameCount();
    Loop::Reset();
    EXPECT_EQ(Time::FrameCount(), frame) << "who remembers a frame would take a later one for it";
    Frame(3);
    EXPECT_FALSE(isLate);
}

static_assert(Tasks::TakesNoTemporaries<int, std::string, Ref<Worker>, Worker&>);
static_assert(!Tasks::TakesNoTemporaries<const std::string&>);
static_assert(!Tasks::TakesNoTemporaries<int, std::string_view>);
static_assert(!Tasks::TakesNoTemporaries<int, const std::string&>);

// What a task holds while it waits in the middle of an expression goes exactly once, run to the end or dropped.
TEST_F(TaskTest, AWaitMayStandAnywhereInAnExpression) {
    auto held = std::make_shared<int>(1);
    auto five = [](std::shared_ptr<int>) -> Task<int> {
        co_await NextFrame();
        co_return 5;
    };
    int done = 0;
    auto task = [&, five]() -> Task<> {
        if (co_await five(held) != 5) co_return;
        co_await Until([held] { return *held == 1; });
        int chosen = *held == 1 ? co_await five(held) : 0;
        std::pair pair(held, co_await five(held));
        while (co_await five(pair.first) + pair.second != 2 * chosen) co_return;
        ++done;
    };
    for (int frames = 0; frames < 7; ++frames) {
        auto run = worker->StartTask(task);
        Frame(frames);
        run.Stop();
        run = {};
        EXPECT_EQ(held.use_count(), 1) << "dropped after " << frames << " frames";
    }
    EXPECT_EQ(done, 3) << "after four frames and more";
}

}  // namespace
