#include "engine/store/files.h"

#include "engine/core/log.h"

#include <cerrno>
#include <condition_variable>
#include <cstring>
#include <fcntl.h>
#include <map>
#include <mutex>
#include <set>
#include <thread>
#include <unistd.h>

static std::string folderOf(const std::string &path)
{
    const size_t slash = path.rfind('/');
    return slash == std::string::npos ? "." : path.substr(0, slash + 1);
}

static bool writeAll(int file, std::string_view content)
{
    while (!content.empty()) {
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR)
            return false;
        content.remove_prefix(written < 0 ? 0 : size_t(written));
    }
    return true;
}

static bool flushFolder(const std::string &path)
{
    const int folder = open(folderOf(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool flushed = folder >= 0 && fsync(folder) == 0;
    if (folder >= 0)
        close(folder);
    return flushed;
}

// Two files take each other's place. Not every file system can do it.
static bool exchange(const std::string &one, const std::string &other)
{
    return renameat2(AT_FDCWD, one.c_str(), AT_FDCWD, other.c_str(), RENAME_EXCHANGE) == 0;
}

// The fresh file becomes the present version, and that one the older. There is one under `path` at every
// moment.
static bool takePlace(const std::string &fresh, const std::string &path)
{
    const std::string old = path + ".old";
    if (exchange(fresh, path))
        return exchange(fresh, old) || rename(fresh.c_str(), old.c_str()) == 0;
    if (access(path.c_str(), F_OK) == 0) {
        unlink(old.c_str());
        if (link(path.c_str(), old.c_str()) != 0)
            Log::warning("no older version kept of " + path + ": " + std::strerror(errno));
    }
    return rename(fresh.c_str(), path.c_str()) == 0;
}

static bool writeDurably(const std::string &path, std::string_view content)
{
    // What the last save left over is filled anew: on the disk this takes half the time of making a file.
    const std::string fresh = path + ".new";
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    const bool whole =
        writeAll(file, content) && ftruncate(file, off_t(content.size())) == 0 && fsync(file) == 0;
    return close(file) == 0 && whole && takePlace(fresh, path) && flushFolder(path);
}

namespace {
// Its thread lives only while there is work, so a process without any can fork.
class Writer {
public:
    ~Writer() { finish(); }

    void add(const std::string &path, std::string content)
    {
        if (startsWork(path, std::move(content)))
            std::thread([this] { work(); }).detach();
    }

    bool write(const std::string &path, std::string content)
    {
        if (startsWork(path, std::move(content)))
            work(); // who waits anyway needs no thread
        return finish(path);
    }

    bool finish(const std::string &path = {})
    {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return !working; });
        return !failed.contains(path);
    }

private:
    bool startsWork(const std::string &path, std::string content)
    {
        const std::lock_guard lock(mutex);
        waiting[path] = std::move(content);
        return !std::exchange(working, true);
    }

    void work()
    {
        std::unique_lock lock(mutex);
        while (!waiting.empty()) {
            const auto job = waiting.extract(waiting.begin());
            lock.unlock();
            const bool written = writeDurably(job.key(), job.mapped());
            if (!written)
                Log::error("cannot write " + job.key() + ": " + std::strerror(errno));
            lock.lock();
            if (written)
                failed.erase(job.key());
            else
                failed.insert(job.key());
        }
        working = false;
        idle.notify_all();
    }

    std::mutex mutex;
    std::condition_variable idle;
    std::map<std::string, std::string> waiting; // newest content by path
    std::set<std::string> failed;
    bool working = false;
};
} // namespace

static Writer &writer()
{
    static Writer writer;
    return writer;
}

void replaceFileSoon(const std::string &path, std::string content)
{
    writer().add(path, std::move(content));
}

bool finishWriting(const std::string &path)
{
    return writer().finish(path);
}

bool replaceFile(const std::string &path, std::string content)
{
    return writer().write(path, std::move(content));
}

std::optional<std::string> readFile(const std::string &path)
{
    writer().finish();
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return {};
    std::string content;
    char block[1 << 16];
    ssize_t got;
    while ((got = read(file, block, sizeof block)) > 0)
        content.append(block, size_t(got));
    close(file);
    return got == 0 ? std::optional(std::move(content)) : std::nullopt;
}

static std::string putAside(const std::string &path)
{
    std::string aside = path + ".damaged";
    for (int n = 2; access(aside.c_str(), F_OK) == 0; ++n)
        aside = path + ".damaged" + std::to_string(n);
    rename(path.c_str(), aside.c_str());
    return aside;
}

std::optional<std::string> readNewest(const std::string &path,
                                      const std::function<bool(const std::string &)> &accept)
{
    for (const std::string &version : {path, path + ".old"}) {
        std::optional<std::string> content = readFile(version);
        if (!content)
            continue;
        if (accept(*content)) {
            if (version != path)
                Log::warning("read the older version " + version);
            return content;
        }
        Log::error(version + " is damaged; put aside as " + putAside(version));
    }
    return {};
}
