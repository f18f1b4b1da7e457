#include "engine/steps/steps.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

static constexpr float frameTime = 1.f / 60;
static constexpr int patience = 10 * 60; // frames until a check that does not hold has failed

static std::map<std::string, StepWord> &knownWords()
{
    static std::map<std::string, StepWord> words;
    return words;
}

StepWord::StepWord(std::string called, std::string needed, std::function<void(const StepWords &)> action,
                   Kind kind)
    : name(std::move(called)), needs(std::move(needed)), run(std::move(action)), kind(kind)
{
    knownWords().insert_or_assign(name, *this);
}

// --- Reading

namespace {
struct Step {
    int line;
    std::string text;
    const StepWord *word;
    StepWords given;
};
} // namespace

// Cuts at blanks, but not inside quotes; "#" begins a comment.
static StepWords wordsOf(const std::string &line)
{
    StepWords words;
    for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != std::string::npos && line[at] != '#';) {
        const bool quoted = line[at] == '"';
        at += quoted;
        const size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", at), line.size());
        words.push_back(line.substr(at, end - at));
        at = end + quoted;
    }
    return words;
}

static bool fits(const StepWord &word, const StepWords &given)
{
    const size_t all = wordsOf(word.needs).size();
    const size_t optional = size_t(std::ranges::count(word.needs, '['));
    return given.size() + optional >= all && (given.size() <= all || word.needs.ends_with("...]"));
}

static std::vector<Step> readSteps(const std::string &file)
{
    const std::optional<std::string> content = readFile(file);
    if (!content)
        throw StepFailed(file + ": no such file");
    std::vector<Step> steps;
    int number = 0;
    for (size_t at = 0; at < content->size(); ++at) {
        const size_t end = std::min(content->find('\n', at), content->size());
        const std::string line = content->substr(at, end - at);
        at = end;
        ++number;
        StepWords words = wordsOf(line);
        if (words.empty())
            continue;
        const std::string where = file + ":" + std::to_string(number) + ": ";
        const auto word = knownWords().find(words[0]);
        if (word == knownWords().end())
            throw StepFailed(where + "no step begins with " + words[0]);
        words.erase(words.begin());
        if (!fits(word->second, words))
            throw StepFailed(where + "this step is written: " + word->first + " " + word->second.needs);
        steps.push_back({number, line, &word->second, std::move(words)});
    }
    return steps;
}

// --- Playing

static void playStep(const Step &step)
{
    for (int frame = 0;; ++frame) {
        try {
            step.word->run(step.given);
            break;
        } catch (const StepFailed &) {
            if (step.word->kind != StepWord::Check || frame == patience)
                throw;
            Loop::frame(frameTime);
        }
    }
    if (step.word->kind == StepWord::Act)
        Loop::frame(frameTime);
}

namespace {
class Play {
public:
    Play(const std::string &file, const std::function<void()> &startGame)
        : file(file), startGame(startGame), steps(readSteps(file)),
          // Shared with the processes of the runs, so that a crash leaves a trace too.
          reached(static_cast<Reached *>(
              mmap(nullptr, sizeof(Reached), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)))
    {
    }
    ~Play() { munmap(reached, sizeof(Reached)); }
    Play(const Play &) = delete;

    bool play()
    {
        for (size_t from = 0; from <= steps.size();) {
            const auto restart = std::find_if(steps.begin() + std::ptrdiff_t(from), steps.end(),
                                              [](const Step &step) { return step.word->name == "restart"; });
            const auto end = size_t(restart - steps.begin());
            if (!playInNewProcess(from, end))
                return false;
            from = end + 1;
        }
        return true;
    }

private:
    struct Reached {
        size_t step;
        int64_t clock;
        bool reported;
    };

    void report(const std::string &found) const
    {
        const Step &step = steps[std::min(reached->step, steps.size() - 1)];
        Log::error(file + ":" + std::to_string(step.line) + ": " + step.text + "\n    " + found);
    }

    // Each run is a process as fresh as this one, which never starts the game itself.
    bool playInNewProcess(size_t from, size_t end)
    {
        std::fflush(nullptr);
        const pid_t process = fork();
        if (process == 0) {
            const bool done = playRun(from, end);
            finishSaving();
            std::fflush(nullptr);
            _exit(!done);
        }
        int result = 0;
        waitpid(process, &result, 0);
        if (result != 0 && !reached->reported)
            report("the game crashed");
        return result == 0;
    }

    bool playRun(size_t from, size_t end)
    {
        try {
            setUpAgain(from);
            bool started = false;
            for (reached->step = from; reached->step < end; ++reached->step) {
                const Step &step = steps[reached->step];
                if (!started && step.word->kind != StepWord::Outside && step.word->kind != StepWord::Before) {
                    started = true;
                    startGame();
                }
                playStep(step);
            }
            Loop::quit();
            reached->clock = Clock::seconds();
            return true;
        } catch (const std::exception &error) {
            report(error.what());
            reached->reported = true;
            return false;
        }
    }

    // What the runs before had around them holds on, and a scripted clock went on meanwhile.
    void setUpAgain(size_t before)
    {
        bool clockIsScripted = false;
        for (size_t i = 0; i < before; ++i)
            if (steps[i].word->kind == StepWord::Outside) {
                playStep(steps[i]);
                clockIsScripted |= steps[i].word->name == "clock";
            }
        if (clockIsScripted)
            Clock::set(reached->clock);
    }

    const std::string &file;
    const std::function<void()> &startGame;
    const std::vector<Step> steps;
    Reached *reached;
};
} // namespace

static const StepWord restart("restart", "", [](const StepWords &) {});

bool playSteps(const std::string &file, const std::function<void()> &startGame)
{
    try {
        return Play(file, startGame).play();
    } catch (const StepFailed &error) {
        Log::error(error.what());
        return false;
    }
}
