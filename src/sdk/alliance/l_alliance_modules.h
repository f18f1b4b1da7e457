// Blessings and planet wars, which no platform serves yet: they say so in the log, and never answer.
#pragma once
#include "engine/core/log.h"
#include "sdk/alliance/l_alliance.h"

// Uses the text and callback types of LAllianceInf, so the same callback can serve both. Unlike
// there, every operation is virtual, and an implementation has to supply each of them.
struct LAllianceBlessInf {
    using Text = LAllianceInf::Text;
    using Callback = LAllianceInf::Callback;
    // Lets an implementation be deleted through a pointer to this interface.
    virtual ~LAllianceBlessInf() = default;

    virtual void blessPublish(Text bless_content, Callback callback) = 0;
    virtual void blessPray(Text bless_id, Callback callback) = 0;
    virtual void blessList(Callback callback) = 0;
    virtual void blessBeenWs(Callback callback) = 0;
};

// The callbacks are dropped uncalled, so a caller must not hold up a screen or a next step until
// an answer arrives. LAllianceDef differs here: it answers with an empty text.
struct LAllianceBlessEditor final : LAllianceBlessInf {
    void blessPublish(Text, Callback) override { Log::info("blessPublish 未实现"); }
    void blessPray(Text, Callback) override { Log::info("blessPray 未实现"); }
    void blessList(Callback) override { Log::info("blessList 未实现"); }
    void blessBeenWs(Callback) override { Log::info("blessBeenWs 未实现"); }
};

// The static entry point for callers, which passes each call on with its arguments unchanged.
struct LAllianceBlessModule {
    using Text = LAllianceInf::Text;
    using Callback = LAllianceInf::Callback;
    // Has the concrete type and not the interface, so the implementation is chosen when the
    // program is built. Serving a platform means changing this type; nothing can be installed at
    // run time as in LAllianceAPI.
    static inline LAllianceBlessEditor mImpl;

    static void blessPublish(Text bless_content, Callback callback)
    {
        mImpl.blessPublish(bless_content, callback);
    }
    static void blessPray(Text bless_id, Callback callback) { mImpl.blessPray(bless_id, callback); }
    static void blessList(Callback callback) { mImpl.blessList(callback); }
    static void blessBeenWs(Callback callback) { mImpl.blessBeenWs(callback); }
};

// Ids are texts here, while LAllianceInf takes an alliance id as a number, so a caller that holds
// 12 has to pass "12".
struct LAllianceBattleInf {
    using Text = LAllianceInf::Text;
    using Callback = LAllianceInf::Callback;
    virtual ~LAllianceBattleInf() = default;

    virtual void getPlanetList(Callback callback) = 0;
    virtual void getPlanetWarRank(Text planet_id, Text alliance_id, Callback callback) = 0;
    virtual void getPlanetWarRivalInfo(Text planet_id, Text alliance_id, Callback callback) = 0;
    // The count and the outcome are texts too, and this interface sets no format for them.
    virtual void setPlanetWarResult(Text planet_id, Text max_count, Text is_win, Callback callback) = 0;
    // The type comes first, before the two ids. All three are texts, so the compiler won't notice
    // a wrong order.
    virtual void fetchRankByType(Text type, Text planet_id, Text alliance_id, Callback callback) = 0;
};

// As with the blessings, a call leaves one line in the log and its callback is never run.
struct LAllianceBattleEditor final : LAllianceBattleInf {
    void getPlanetList(Callback) override { Log::info("getPlanetList 没有实现"); }
    void getPlanetWarRank(Text, Text, Callback) override { Log::info("getPlanetWarRank 没有实现"); }
    void getPlanetWarRivalInfo(Text, Text, Callback) override { Log::info("getPlanetWarRivalInfo 没有实现"); }
    void setPlanetWarResult(Text, Text, Text, Callback) override { Log::info("setPlanetWarResult 没有实现"); }
    void fetchRankByType(Text, Text, Text, Callback) override { Log::info("fetchRankByType 没有实现"); }
};

struct LAllianceBattleModule {
    using Text = LAllianceInf::Text;
    using Callback = LAllianceInf::Callback;
    // One object for the whole program, although the header may be included in many places,
    // because the member is inline.
    static inline LAllianceBattleEditor mImpl;

    static void getPlanetList(Callback callback) { mImpl.getPlanetList(callback); }
    static void getPlanetWarRank(Text planet_id, Text alliance_id, Callback callback)
    {
        mImpl.getPlanetWarRank(planet_id, alliance_id, callback);
    }
    static void getPlanetWarRivalInfo(Text planet_id, Text alliance_id, Callback callback)
    {
        mImpl.getPlanetWarRivalInfo(planet_id, alliance_id, callback);
    }
    static void setPlanetWarResult(Text planet_id, Text max_count, Text is_win, Callback callback)
    {
        mImpl.setPlanetWarResult(planet_id, max_count, is_win, callback);
    }
    // Keeps the interface's order of arguments, which has to be the same in both places.
    static void fetchRankByType(Text type, Text planet_id, Text alliance_id, Callback callback)
    {
        mImpl.fetchRankByType(type, planet_id, alliance_id, callback);
    }
};
