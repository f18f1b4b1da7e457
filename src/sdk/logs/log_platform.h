#pragma once
#include "sdk/bridge/java_class.h"

enum class LLogType {
    死亡日志 = 1, // a battle
    消费日志 = 2, // goods or currency were spent
    计费日志 = 3, // money was paid
    产出日志 = 5, // goods were gained
    临时日志 = 6,
    点击日志 = 7,
    页面跳转日志 = 8, // from one window to another
    界面展示日志 = 10,
};

namespace VOZA_LOG {

// One value of a record, with the name of the method that sets it.
struct Field {
    const char *method;
    JavaValue value;
};

struct Consumed {
    bool isBuyItem; // else an item was improved
    int count;
    int costItemId;
    int itemFor;
    int page;
};

struct Played {
    int code; // 1: won; -100: the game has only just started
    int reviveCount;
    float distance;
    float score;
    int gameTimeSeconds;
    int coins;
};

// Where the records of this run go. A platform takes them as fields, or has calls of its own for some.
class ILog {
public:
    virtual ~ILog() = default;

    virtual void doInitLog() {}
    // A record: its kind, each field, and its end.
    virtual void InitLog(LLogType) {}
    virtual void set(const Field &) {}
    virtual void SendLog(LLogType) {}
    void send(LLogType type, const std::vector<Field> &fields);
    virtual void played(const Played &) {}
    virtual void consumed(const Consumed &) {}
    virtual void pageChanged(bool /*isPage*/, const std::string & /*from*/, const std::string & /*to*/,
                             const std::string & /*mark*/)
    {
    }
};

}
