#pragma once
#include <memory>

struct HeroData;

// With whom a new player sets out: one of three, or for money all of them.
struct FirstHero {
    static constexpr int candidates[] = {5016, 5017, 5015};
    static constexpr int company = 90008, companyCharge = 8; // all three, in the store

    static std::shared_ptr<HeroData> choose(int heroId); // gives the roster's record
    static void takeCompany();                           // which is paid for
};
