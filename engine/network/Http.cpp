#include "engine/network/Http.h"

#include <curl/curl.h>

namespace Engine {

namespace {

struct Answer {
    std::string bytes;
    size_t most;
    static size_t Take(const char* data, size_t size, size_t count, void* answer) {
        auto& to = *static_cast<Answer*>(answer);
        if (to.bytes.size() + size * count > to.most) return CURL_WRITEFUNC_ERROR;
        to.bytes.append(data, size * count);
        return size * count;
    }
};

struct Transfer {
    Transfer() {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (ready == CURLE_OK) all = curl_multi_init(), one = curl_easy_init();
        if (!all || !one || curl_multi_add_handle(all, one) != CURLM_OK) throw HttpError("no addresses can be asked");
    }
    ~Transfer() {
        if (all && one) curl_multi_remove_handle(all, one);
        curl_easy_cleanup(one);
        curl_multi_cleanup(all);
    }
    Transfer(const Transfer&) = delete;

    CURLcode Run(const Cancellation& limit) {
        for (int running = 1; running;) {
            if (limit.IsCancelled()) throw CancelledError("nobody waits for the answer any more");
            if (curl_multi_perform(all, &running) != CURLM_OK) return CURLE_FAILED_INIT;
            if (running) curl_multi_poll(all, nullptr, 0, 50, nullptr);
        }
        int left = 0;
        CURLMsg* message = curl_multi_info_read(all, &left);
        return message ? message->data.result : CURLE_FAILED_INIT;
    }
    CURLM* all = nullptr;
    CURL* one = nullptr;
};

}  // namespace

std::string HttpGet(const std::string& url, const Cancellation& limit, const HttpRules& rules) {
    Answer answer{"", rules.mostBytes};
    char reason[CURL_ERROR_SIZE] = "";
    const char* protocols = rules.allowsPlain ? "https,http" : "https";
    Transfer transfer;
    curl_easy_setopt(transfer.one, CURLOPT_URL, url.c_str());
    curl_easy_setopt(transfer.one, CURLOPT_PROTOCOLS_STR, protocols);
    curl_easy_setopt(transfer.one, CURLOPT_REDIR_PROTOCOLS_STR, protocols);
    curl_easy_setopt(transfer.one, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer.one, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(transfer.one, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(transfer.one, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer.one, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(transfer.one, CURLOPT_WRITEFUNCTION, Answer::Take);
    curl_easy_setopt(transfer.one, CURLOPT_WRITEDATA, &answer);
    CURLcode result = transfer.Run(limit);
    if (result == CURLE_OK) return std::move(answer.bytes);
    // Without what follows the question mark: there may be a key in it.
    throw HttpError(url.substr(0, url.find('?')) + ": " + (*reason ? reason : curl_easy_strerror(result)));
}

}  // namespace Engine
