#include "engine/store/files.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/outside.h"
#include "engine/core/time.h"

#include <algorithm>
#include <cerrno>
#include <condition_variable>
#include <cstring>
#include <fcntl.h>
#include <map>
#include <mutex>
#include <sys/stat.h>
#include <system_error>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

static std::string folderOf(const std::string &path)
{
    const size_t slash = path.rfind('/');
    return slash == std::string::npos ? "." : path.substr(0, slash + 1);
}

int openToWrite(const std::string &path, int flags)
{
    struct stat found;
    const bool isThere = lstat(path.c_str(), &found) == 0;
    // A copy of the folder may share its files, and is to keep what it has. A lock is only held.
    const bool isShared = isThere && flags & O_WRONLY && found.st_nlink > 1;
    if (isThere && (isShared || !S_ISREG(found.st_mode)))
        unlink(path.c_str());
    return open(path.c_str(), flags | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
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
    // Some file systems, such as shared folders, have no way to do it.
    const bool flushed = folder >= 0 && (fsync(folder) == 0 || errno == EINVAL);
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
    const int file = openToWrite(fresh, O_WRONLY);
    if (file < 0)
        return false;
    const bool whole =
        writeAll(file, content) && ftruncate(file, off_t(content.size())) == 0 && fsync(file) == 0;
    return close(file) == 0 && whole && takePlace(fresh, path) && flushFolder(path);
}

namespace {
// A process that has written nothing has no thread, and can fork.
class Writer {
public:
    ~Writer()
    {
        {
            const std::lock_guard lock(mutex);
            ending = true;
        }
        news.notify_one();
        if (thread.joinable())
            thread.join();
    }

    void add(const std::string &path, std::string content)
    {
        std::unique_lock lock(mutex);
        waiting[path] = std::move(content);
        start(std::move(lock));
    }

    void tryAgain()
    {
        std::unique_lock lock(mutex);
        if (working || refused.empty())
            return;
        for (const auto &[path, refusal] : refused)
            waiting[path] = refusal.content;
        start(std::move(lock));
    }

    bool writeNow(const std::string &path, std::string_view content)
    {
        const auto lock = wait();
        const bool written = writeDurably(path, content);
        if (written)
            refused.erase(path);
        else
            Log::error("cannot write " + path + ": " + std::strerror(errno));
        return written;
    }

    std::unique_lock<std::mutex> wait()
    {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return !working; });
        return lock;
    }

    std::string trouble()
    {
        const std::lock_guard lock(mutex);
        return refused.empty() ? "" : std::strerror(refused.begin()->second.error);
    }

private:
    struct Refusal {
        std::string content;
        int error;
    };

    // When the system grants no thread, the frame waits for the disk.
    void start(std::unique_lock<std::mutex> lock)
    {
        if (std::exchange(working, true))
            return;
        if (thread.joinable())
            return news.notify_one();
        try {
            thread = std::thread([this] { stay(); });
        } catch (const std::system_error &) {
            work(lock);
        }
    }

    void stay()
    {
        std::unique_lock lock(mutex);
        while (working) {
            work(lock);
            news.wait(lock, [this] { return working || ending; });
        }
    }

    // The log hears when a trouble begins and ends, not of each try.
    void work(std::unique_lock<std::mutex> &lock)
    {
        while (!waiting.empty()) {
            const auto job = waiting.extract(waiting.begin());
            const std::string &path = job.key();
            lock.unlock();
            const bool written = writeDurably(path, job.mapped());
            const int error = errno;
            lock.lock();
            if (written && refused.erase(path))
                Log::info(path + " is written at last");
            if (!written && refused.insert_or_assign(path, Refusal{std::move(job.mapped()), error}).second)
                Log::error("cannot write " + path + ": " + std::strerror(error));
        }
        working = false;
        idle.notify_all();
    }

    std::mutex mutex;
    std::condition_variable idle, news;
    std::thread thread;
    std::map<std::string, std::string> waiting; // newest content by path
    std::map<std::string, Refusal> refused;
    bool working = false, ending = false;
};
} // namespace

static Writer &writer()
{
    static Writer writer;
    return writer;
}

static const Loop::Turn writeAgain(Loop::Screen, [] {
    constexpr double pause = 2; // seconds
    static double last = 0;
    if (Time::sinceStart - last < pause)
        return;
    last = Time::sinceStart;
    writer().tryAgain();
});

bool replaceFile(const std::string &path, std::string_view content)
{
    return writer().writeNow(path, content);
}

bool undoReplace(const std::string &path)
{
    return rename((path + ".old").c_str(), path.c_str()) == 0;
}

void replaceFileSoon(const std::string &path, std::string content)
{
    writer().add(path, std::move(content));
}

std::string writingTrouble()
{
    return writer().trouble();
}

void waitForDisk()
{
    writer().wait();
}

bool finishWriting()
{
    waitForDisk();
    writer().tryAgain();
    waitForDisk();
    return writingTrouble().empty();
}

// --- Reading

std::optional<std::string> readKeptFile(const std::string &path)
{
    waitForDisk();
    const int file = open(path.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC); // nobody waits for a pipe
    if (file < 0 && errno == ENOENT)
        return {};
    std::string content;
    char block[1 << 16];
    ssize_t got = -1;
    while (file >= 0 && content.size() < Outside::save && (got = read(file, block, sizeof block)) > 0)
        content.append(block, size_t(got));
    const int error = errno;
    if (file >= 0)
        close(file);
    if (got < 0)
        throw std::system_error(error, std::generic_category(), "cannot read " + path);
    return content;
}

std::optional<std::string> readFile(const std::string &path)
{
    try {
        return readKeptFile(path);
    } catch (const std::system_error &error) {
        Log::error(error.what());
        return {};
    }
}

namespace {
struct FileVersion {
    std::string path;
    std::optional<std::string> content;
    std::optional<uint64_t> generation; // none: not there, or damaged
};
} // namespace

// The file itself first. Beside a whole one, the others can be done without.
static std::vector<FileVersion> versionsOf(const std::string &path, GenerationOf generationOf)
{
    std::vector<FileVersion> versions;
    for (const std::string &name : {path, path + ".old", path + ".new"}) {
        const bool isNeeded = versions.empty() || !versions[0].generation;
        auto content = isNeeded ? readKeptFile(name) : readFile(name);
        const auto generation = content ? generationOf(*content) : std::nullopt;
        versions.push_back({name, std::move(content), generation});
    }
    return versions;
}

static void putAside(const std::string &path)
{
    std::string aside = path + ".damaged";
    for (int n = 2; access(aside.c_str(), F_OK) == 0; ++n)
        aside = path + ".damaged" + std::to_string(n);
    const bool moved = rename(path.c_str(), aside.c_str()) == 0;
    Log::error(path + " is damaged" + (moved ? "; put aside as " + aside : ""));
}

NewestVersion readNewest(const std::string &path, GenerationOf generationOf)
{
    std::vector<FileVersion> versions = versionsOf(path, generationOf);
    FileVersion &own = versions[0], &older = versions[1], &fresh = versions[2];
    const bool isFallback = !own.generation && (own.content || older.content || fresh.generation);

    // A save that was cut short leaves a half-written fresh version, and no harm.
    for (const FileVersion &version : versions)
        if (version.content && !version.generation && (&version != &fresh || isFallback))
            putAside(version.path);

    // A file that tells no generation was put there on purpose, or by an older game.
    FileVersion &highest = *std::ranges::max_element(versions, {}, &FileVersion::generation);
    FileVersion &newest = own.generation == 0u ? own : highest;
    if (!newest.generation)
        return {"", 0, isFallback};
    if (&newest == &fresh)
        takePlace(fresh.path, path); // or the next save would begin by writing over it
    if (isFallback)
        Log::warning("read " + newest.path + " in the place of " + path);
    return {std::move(*newest.content), *highest.generation, isFallback};
}
