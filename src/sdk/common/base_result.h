#pragma once
#include "sdk/common/lenient_json.h"
#include <functional>
#include <memory>

// What every answer of the publisher's services begins with.
struct BaseResult {
    std::shared_ptr<const Json> ServerData; // the whole answer; none before it was read
    int StatusCode = 0;
    std::string Msg;

    bool Success() const { return StatusCode == 1; }
    void ParseFromJson(const Json &object);
    void FixStatusCode(int code) { StatusCode = code; }
};

// A record that fills itself from an answer.
template<class Record>
concept IResult = requires(Record record, const Json &object)
{
    record.Parse(object);
};

// Decodes an answer into a record. A text that is no JSON object gives the record as it was constructed, so
// that the caller always hears back.
struct ServerResultCall {
    template<IResult Result>
    static void Call(const std::string &text, const std::function<void(Result &)> &action)
    {
        Result result;
        readObject(text, [&](const Json &object) { result.Parse(object); });
        if (action)
            action(result);
    }

private:
    static void readObject(const std::string &text, const std::function<void(const Json &)> &read);
};
