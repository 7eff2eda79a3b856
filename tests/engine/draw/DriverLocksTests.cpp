#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <chrono>
#include <thread>

// The thread checker brings its own function, and reports what this test does.
#if !__has_feature(thread_sanitizer)
TEST(DriverLocks, AreDestroyedWhenTheLastThreadHasLetGoOfThem) {
    pthread_mutex_t lock = PTHREAD_MUTEX_INITIALIZER;
    std::atomic<bool> isHeld = false, isLetGo = false;
    std::thread driver([&] {
        pthread_mutex_lock(&lock);
        isHeld = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        isLetGo = true;
        pthread_mutex_unlock(&lock);
    });
    while (!isHeld) std::this_thread::yield();
    EXPECT_EQ(pthread_mutex_destroy(&lock), 0);
    EXPECT_TRUE(isLetGo);
    driver.join();
}
#endif
