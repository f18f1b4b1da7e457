#pragma once

class IQor;

struct VOZAControl {
    static IQor &getQor(); // the platform of this run
};
