#pragma once
#include <memory>
#include <vector>

// Lends out containers and the like, so that their memory serves again. What comes back is cleared.
template<class T> class ObjectPool {
    using Stack = std::vector<std::unique_ptr<T>>;
    struct Release {
        std::shared_ptr<Stack> home; // shared, since a loan may outlast the statics at the end of a run
        void operator()(T *object) const
        {
            object->clear();
            home->emplace_back(object);
        }
    };

public:
    using Loan = std::unique_ptr<T, Release>; // comes back by itself, and so never twice

    static Loan Get()
    {
        if (spare->empty()) {
            spare->push_back(std::make_unique<T>());
            ++made;
        }
        Loan loan(spare->back().release(), {spare});
        spare->pop_back();
        return loan;
    }

    static size_t countAll() { return made; }
    static size_t countInactive() { return spare->size(); }
    static size_t countActive() { return countAll() - countInactive(); } // spare

private:
    static inline const std::shared_ptr<Stack> spare = std::make_shared<Stack>();
    static inline size_t made = 0;
};

template<class T> using ListPool = ObjectPool<std::vector<T>>;
