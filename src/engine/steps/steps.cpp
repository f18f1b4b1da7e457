#include "engine/steps/steps.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

static constexpr float frameTime = 1.f / 60;
static constexpr float usualPatience = 10; // seconds until a check that does not hold has failed
static constexpr float glance = 0.5f;      // long enough for a window to come up

Event<> Steps::playerLooks;

static std::map<std::string, StepWord> &knownWords()
{
    static std::map<std::string, StepWord> words;
    return words;
}

StepWord::StepWord(std::string called, std::string needed, std::function<void(const StepWords &)> action,
                   Kind kind, std::vector<std::string> following)
    : name(std::move(called)), needs(std::move(needed)), run(std::move(action)), kind(kind),
      then(std::move(following))
{
    knownWords().insert_or_assign(name, *this);
}

// --- Reading

namespace {
struct Step {
    const StepWord *word;
    StepWords given;
    int patience; // in frames
    std::string where = {};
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

static int framesIn(float seconds)
{
    return int(std::lround(seconds / frameTime));
}

static Step stepOf(StepWords words)
{
    float patience = usualPatience;
    if (words[0] == "within" && words.size() > 2) {
        patience = Steps::number(words[1]);
        words.erase(words.begin(), words.begin() + 2);
    }
    const auto word = knownWords().find(words[0]);
    if (word == knownWords().end())
        throw StepFailed("no step begins with " + words[0]);
    words.erase(words.begin());
    if (!fits(word->second, words))
        throw StepFailed("this step is written: " + word->first + " " + word->second.needs);
    return {&word->second, std::move(words), framesIn(patience)};
}

static std::vector<Step> readSteps(const std::string &file)
{
    const std::optional<std::string> content = readFile(file);
    if (!content)
        throw StepFailed(file + ": no such file");
    std::vector<Step> steps;
    int number = 0;
    for (const std::string &line : split(*content, "\n")) {
        const std::string where = file + ":" + std::to_string(++number) + ": ";
        if (wordsOf(line).empty())
            continue;
        try {
            const Step step = stepOf(wordsOf(line));
            steps.emplace_back(step).where = where + line;
            for (const std::string &following : step.word->then)
                steps.emplace_back(stepOf(wordsOf(following))).where = where + line;
        } catch (const StepFailed &error) {
            throw StepFailed(where + error.what());
        }
    }
    return steps;
}

// --- Playing

void Steps::runFrames(int count)
{
    for (; count > 0; --count)
        Loop::frame(frameTime);
}

void Steps::wait(float seconds)
{
    runFrames(framesIn(seconds));
}

float Steps::number(const std::string &word)
{
    const std::optional<float> number = toFloat(word);
    if (!number)
        throw StepFailed(word + " is no number");
    return *number;
}

static void takeALook()
{
    Steps::wait(glance);
    Steps::playerLooks();
}

// Tells how many frames it had to wait.
static int playStep(const Step &step)
{
    using enum StepWord::Kind;
    const StepWord::Kind kind = step.word->kind;
    if (kind == Move)
        takeALook();
    int waited = 0;
    for (;; ++waited) {
        try {
            step.word->run(step.given);
            break;
        } catch (const StepFailed &failure) {
            const bool isTriedAgain = kind == Move || kind == Check || kind == Reading;
            if (!isTriedAgain || waited >= step.patience)
                throw StepFailed(failure.what() + (failure.more ? failure.more() : ""));
            Steps::runFrames(1);
        }
    }
    if (kind == Act || kind == Move)
        Steps::runFrames(1);
    return waited;
}

void Steps::play(const std::string &line)
{
    playStep(stepOf(wordsOf(line)));
}

static void failOnMistakes()
{
    if (const auto mistakes = Mistakes::take(); !mistakes.empty())
        throw StepFailed(join(mistakes, "\n    "));
}

namespace {
// Memory that the processes of the runs write into, so that a crash leaves a trace too.
template<class T> std::shared_ptr<T[]> sharedWithRuns(size_t count)
{
    const size_t bytes = count * sizeof(T);
    void *memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    return {static_cast<T *>(memory), [bytes](T *first) { munmap(first, bytes); }};
}

struct Trail {
    static constexpr size_t kept = 30;
    char lines[kept][240];
    size_t count;

    void add(const std::string &line)
    {
        std::snprintf(lines[count++ % kept], sizeof *lines, "%s", line.c_str());
    }
    std::string text() const
    {
        std::string all;
        for (size_t i = count - std::min(count, kept); i < count; ++i)
            all += std::string("\n        ") + lines[i % kept];
        return all;
    }
};
std::shared_ptr<Trail[]> trail;

class Play {
public:
    Play(const std::string &file, const std::function<void()> &startGame)
        : startGame(startGame), steps(readSteps(file))
    {
        trail = sharedWithRuns<Trail>(1);
    }

    bool play(bool inAnotherLanguage)
    {
        translated = inAnotherLanguage;
        for (size_t from = 0; from < steps.size();) {
            const auto restart = std::find_if(steps.begin() + std::ptrdiff_t(from), steps.end(),
                                              [](const Step &step) { return step.word->name == "restart"; });
            const auto end = size_t(restart - steps.begin());
            if (!playInNewProcess(from, end))
                return false;
            from = reached->step < end ? reached->step : end + 1;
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
        Log::error(step.where + "\n    " + found + trail[0].text() +
                   (translated ? "\n    (when played in another language)" : ""));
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
            Mistakes::watch();
            setUpAgain(from);
            bool started = false;
            for (reached->step = from; reached->step < end; ++reached->step) {
                const Step &step = steps[reached->step];
                if (!started && step.word->kind != StepWord::Outside && step.word->kind != StepWord::Before) {
                    started = true;
                    startGame();
                }
                playNumber(reached->step);
                if (reached->step + 1 == end || steps[reached->step + 1].word->name != "mistake")
                    failOnMistakes();
                trail[0].count = 0;
            }
            if (started)
                takeALook();
            Loop::quit();
            failOnMistakes();
            reached->clock = Clock::seconds();
            return true;
        } catch (const StepGoesOnInNewRun &) {
            reached->clock = Clock::seconds();
            return true;
        } catch (const std::exception &error) {
            std::vector<std::string> found = Mistakes::take(); // they may be the cause
            found.insert(found.begin(), error.what());
            report(join(found, "\n    "));
            reached->reported = true;
            return false;
        }
    }

    void playNumber(size_t number)
    {
        Step step = steps[number];
        int &waited = waits[std::ptrdiff_t(number)];
        if (!translated || step.word->kind != StepWord::Reading) {
            waited = playStep(step);
            return;
        }
        try {
            step.patience = waited;
            playStep(step);
        } catch (const StepFailed &) { // expected: the text is in another language now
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

    const std::function<void()> &startGame;
    const std::vector<Step> steps;
    const std::shared_ptr<int[]> waits = sharedWithRuns<int>(steps.size() + 1);
    const std::shared_ptr<Reached[]> trace = sharedWithRuns<Reached>(1);
    Reached *const reached = trace.get();
    bool translated = false;
};
} // namespace

void Steps::leaveTrail(const std::string &line)
{
    trail[0].add(line);
}

static const StepWord restart("restart", "", [](const StepWords &) {});

bool playSteps(const std::string &file, const std::function<void()> &startGame,
               const std::function<bool()> &translate)
{
    try {
        Play play(file, startGame);
        if (!play.play(false))
            return false;
        while (translate && translate())
            if (!play.play(true))
                return false;
        return true;
    } catch (const StepFailed &error) {
        Log::error(error.what());
        return false;
    }
}
