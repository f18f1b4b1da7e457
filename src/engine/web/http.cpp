/*
 * Runs web requests through one libcurl multi handle, so that no frame waits for the network.
 * start() prepares a Request and enters it in `running` under its easy handle. A turn in the
 * Loop's Input lets libcurl work on and gives the ended ones to finish(), which either sends a
 * redirect on with the same handle or posts the answer to the Loop. `running` and the multi handle
 * have no lock, so all of this belongs on one thread.
 */
#include "engine/web/http.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/web/late_curl.h"
#include <map>
#include <memory>
#include <strings.h>

namespace {

struct Request {
    std::unique_ptr<CURL, void (*)(CURL *)> handle{curl().easy_init(), curl().easy_cleanup};
    std::string address, body;
    bool hasForm = false;
    int redirects = 0;
    size_t mostBytes = 0;
    double deadline = Time::sinceStart + Outside::seconds;
    Outside::Share share;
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

// libcurl calls this for each piece of a body, and takes a result other than `count` as
// CURLE_WRITE_ERROR, which troubleOf() puts into words. With mostBytes at 1000 and 900 bytes held,
// a piece of 100 still fits, while one of 101 ends the request.
size_t receive(const char *bytes, size_t, size_t count, void *waiting)
{
    Request &request = *static_cast<Request *>(waiting);
    if (request.body.size() + count > request.mostBytes || !request.share.grow(count))
        return 0; // ends the request
    request.body.append(bytes, count);
    return count;
}

void setDeadline(const Request &request)
{
    const double left = request.deadline - Time::sinceStart;
    // At least 1 ms, because libcurl takes 0 for no limit at all. The deadline stays the same over
    // redirects, so they share the time of the first request: with 2.5 seconds left, the next one
    // gets 2500 ms.
    curl().easy_setopt(request.handle.get(), CURLOPT_TIMEOUT_MS, std::max(1L, long(left * 1000)));
}

// The pairs "a", "1" and "b", "x y" become "a=1&b=x%20y".
std::string encoded(CURL *handle, const Http::Form &form)
{
    std::string text;
    const auto add = [&](const std::string &part) {
        char *escaped = curl().easy_escape(handle, part.data(), int(part.size()));
        text += escaped;
        // The escaped text was allocated by libcurl and has to go back through its own free
        // function.
        curl().free(escaped);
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

void start(const std::string &address, const Http::Form *form, size_t mostBytes, Http::Heard heard)
{
    if (Http::standIn) {
        Loop::post([answer = Http::standIn(address, form ? *form : Http::Form()), heard] { heard(answer); });
        return;
    }
    if (requests().running.size() >= Outside::requests) {
        Log::warning("a web request was not sent: too many wait for their answers");
        // Even a request that was not sent gets its answer, with status 0.
        return Loop::post([heard] { heard({}); });
    }
    auto request = std::make_unique<Request>();
    request->address = address;
    request->hasForm = form != nullptr;
    request->mostBytes = mostBytes;
    request->heard = std::move(heard);
    CURL *const handle = request->handle.get();
    curl().easy_setopt(handle, CURLOPT_URL, address.c_str());
    curl().easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    setDeadline(*request);
    curl().easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl().easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    // libcurl keeps this bare pointer while the request runs. Moving the unique_ptr into `running`
    // below leaves the Request itself in its place.
    curl().easy_setopt(handle, CURLOPT_WRITEDATA, request.get());
    // This makes the request a POST. libcurl copies the text, which it must, since the encoded
    // string is gone after this line.
    if (form)
        curl().easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, encoded(handle, *form).c_str());
    if (!requests().all) {
        requests().all = curl().multi_init();
        curl().multi_setopt(requests().all, CURLMOPT_MAX_TOTAL_CONNECTIONS, Outside::connections);
    }
    curl().multi_add_handle(requests().all, handle);
    requests().running[handle] = std::move(request);
}

bool isSecure(const std::string &address)
{
    return strncasecmp(address.c_str(), "https:", 6) == 0;
}

// With its port.
std::string_view hostOf(std::string_view address)
{
    if (const size_t slashes = address.find("://"); slashes != address.npos)
        address.remove_prefix(slashes + 3);
    return address.substr(0, address.find_first_of("/?#"));
}

// Sends the request on, when its answer says so and that is safe. Otherwise the redirect is the answer.
bool redirect(Request &request, long status)
{
    CURL *const handle = request.handle.get();
    const char *named = nullptr;
    curl().easy_getinfo(handle, CURLINFO_REDIRECT_URL, &named);
    if (!named)
        return false;
    // Copied, since the text belongs to the handle, which is about to be used again.
    const std::string next = named;
    // Once dropped, the form stays dropped for all further redirects, even if a later one is a
    // 307.
    request.hasForm &= status == 307 || status == 308; // after any other redirect, the form is not sent again
    if (++request.redirects > Outside::redirects ||
        !Http::mayRedirect(request.address, next, request.hasForm)) {
        Log::warning("a web request's redirect was not followed");
        return false;
    }
    request.address = next;
    // What came with the redirect must neither stand before the real answer nor count towards
    // mostBytes.
    request.body.clear();
    request.share = {};
    setDeadline(request);
    curl().easy_setopt(handle, CURLOPT_URL, next.c_str());
    if (!request.hasForm)
        curl().easy_setopt(handle, CURLOPT_HTTPGET, 1L);
    curl().multi_add_handle(requests().all, handle);
    return true;
}

std::string troubleOf(CURLcode result)
{
    return result == CURLE_WRITE_ERROR ? "its answer is too large" : curl().easy_strerror(result);
}

// An answer that was cut short is none.
void finish(CURL *handle, CURLcode result)
{
    long status = 0;
    if (result == CURLE_OK)
        curl().easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    else
        Log::warning("a web request failed: " + troubleOf(result));
    // A handle has to leave the multi handle before redirect() can add it again, which is what
    // starts the next transfer.
    curl().multi_remove_handle(requests().all, handle);
    if (status != 0 && redirect(*requests().running.at(handle), status))
        return;
    // The request frees its place in `running` at once, but lives on in the posted call until
    // `heard` has run.
    const std::shared_ptr<Request> request = std::move(requests().running.extract(handle).mapped());
    Loop::post([request, status] {
        Http::Answer answer{int(status), {}};
        if (answer.isGood())
            answer.body = std::move(request->body);
        request->heard(answer);
    });
}

const Loop::Turn turn(Loop::Input, [] {
    // With nothing running it returns before curl() is called, so the library is not loaded before
    // the first request.
    if (requests().running.empty())
        return;
    int left = 0;
    curl().multi_perform(requests().all, &left);
    while (const CURLMsg *news = curl().multi_info_read(requests().all, &left))
        if (news->msg == CURLMSG_DONE)
            finish(news->easy_handle, news->data.result);
});

} // namespace

bool Http::mayRedirect(const std::string &from, const std::string &to, bool withForm)
{
    // The port counts as part of the host, so a form does not go from one port to another.
    return (isSecure(to) || !isSecure(from)) && (!withForm || hostOf(to) == hostOf(from));
}

void Http::get(const std::string &address, Heard heard, size_t mostBytes)
{
    start(address, nullptr, mostBytes, std::move(heard));
}

void Http::post(const std::string &address, const Form &form, Heard heard)
{
    start(address, &form, Outside::answer, std::move(heard));
}
