#include <pthread.h>
#include <unistd.h>

#include <cerrno>

// Without a graphics card the driver of Mesa 22.3, Debian 12's, destroys a lock, and frees its memory, while a thread
// of its own is still letting go of it. What that thread then writes belongs to somebody else, and the game ends in
// `malloc` or `free`: once in some hours, sooner on a busy machine. The driver's library, as all others, finds this
// function before the system's own, which does no more than mark the lock. Here it waits until the lock is free.
// The thread checker has a function of its own, which has to hear of each destroyed lock.
#if !__has_feature(thread_sanitizer)
extern "C" int pthread_mutex_destroy(pthread_mutex_t* lock) {
    constexpr int Most = 1000;  // ms: who destroys a lock that he holds himself would wait for ever
    int result = pthread_mutex_trylock(lock);
    for (int waited = 0; result == EBUSY && waited < Most; ++waited) {
        usleep(1000);
        result = pthread_mutex_trylock(lock);
    }
    if (result == 0 || result == EOWNERDEAD) pthread_mutex_unlock(lock);
    return result == EBUSY ? EBUSY : 0;
}
#endif
