#include "engine/web/http.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include <curl/curl.h>
#include <map>
#include <memory>

namespace {

constexpr long longestWait = 20;          // seconds
constexpr size_t largestBody = 32u << 20; // nothing that the game asks for comes near

struct Request {
    std::unique_ptr<CURL, void (*)(CURL *)> handle{curl_easy_init(), curl_easy_cleanup};
    std::string body;
    Http::Heard heard;
};

// All requests share the one handle that is asked for news each frame.
struct Requests {
    CURLM *all = nullptr; // made with the first one
    std::map<CURL *, std::unique_ptr<Request>> running;
};

Requests &requests()
{
    static auto &made = *new Requests; // the system cleans up after the last frame
    return made;
}

size_t receive(const char *bytes, size_t, size_t count, void *request)
{
    std::string &body = static_cast<Request *>(request)->body;
    if (body.size() + count > largestBody)
        return 0; // ends the request
    body.append(bytes, count);
    return count;
}

std::string encoded(CURL *handle, const Http::Form &form)
{
    std::string text;
    const auto add = [&](const std::string &part) {
        char *escaped = curl_easy_escape(handle, part.data(), int(part.size()));
        text += escaped;
        curl_free(escaped);
    };
    for (const auto &[name, value] : form) {
        if (!text.empty())
            text += '&';
        add(name);
        text += '=';
        add(value);
    }
    return text;
}

void start(const std::string &address, const Http::Form *form, Http::Heard heard)
{
    if (Http::standIn) {
        Loop::post([answer = Http::standIn(address, form ? *form : Http::Form()), heard] { heard(answer); });
        return;
    }
    auto request = std::make_unique<Request>();
    request->heard = std::move(heard);
    CURL *const handle = request->handle.get();
    curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, longestWait);
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, request.get());
    if (form)
        curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, encoded(handle, *form).c_str());
    if (!requests().all)
        requests().all = curl_multi_init();
    curl_multi_add_handle(requests().all, handle);
    requests().running[handle] = std::move(request);
}

void finish(CURL *handle, CURLcode result)
{
    const auto found = requests().running.find(handle);
    const std::unique_ptr<Request> request = std::move(found->second);
    requests().running.erase(found);

    long status = 0;
    if (result == CURLE_OK)
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    else
        Log::warning(std::string("a web request failed: ") + curl_easy_strerror(result));
    curl_multi_remove_handle(requests().all, handle);
    Loop::post([answer = Http::Answer{int(status), std::move(request->body)},
                heard = std::move(request->heard)] { heard(answer); });
}

const Loop::Turn turn(Loop::Input, [] {
    if (requests().running.empty())
        return;
    int left = 0;
    curl_multi_perform(requests().all, &left);
    while (const CURLMsg *news = curl_multi_info_read(requests().all, &left))
        if (news->msg == CURLMSG_DONE)
            finish(news->easy_handle, news->data.result);
});

} // namespace

void Http::get(const std::string &address, Heard heard)
{
    start(address, nullptr, std::move(heard));
}

void Http::post(const std::string &address, const Form &form, Heard heard)
{
    start(address, &form, std::move(heard));
}
