#pragma once
#include "engine/core/ref.h"
#include "framework/core/m_debug.h"

// A state of actors of the class T. All of them share one object of it, so what has to last from frame to
// frame lives on the actor.
template<class T> class RoleStateBase {
public:
    Ref<T> Target; // who entered last

    virtual void Enter(T &) { MDebug::Log("?>??????"); }
    virtual void Execute(T &) {}
    virtual void Exit(T &) {}         // when ChangeState leaves it
    virtual void StateExitSth(T &) {} // when SetCurrentState leaves it

protected:
    ~RoleStateBase() = default;
};

namespace combat {
// Gives a state its one object: class EnemyHurt final : public combat::State<EnemyHurt, Enemy>.
template<class Self, class T> class State : public RoleStateBase<T> {
public:
    static Self *Instance()
    {
        static Self state;
        return &state;
    }
};
} // namespace combat

template<class T> class RoleStateMachine {
public:
    explicit RoleStateMachine(T &owner) : m_pOwner(owner) {}

    // How the battle changes states. The current one may be entered anew.
    void SetCurrentState(RoleStateBase<T> *state)
    {
        if (m_pCurrentState)
            m_pCurrentState->StateExitSth(m_pOwner);
        enter(*state);
    }

    // The same with the other leaving hook, and the state that is left is remembered.
    void ChangeState(RoleStateBase<T> *pNewState)
    {
        if (!pNewState)
            return MDebug::LogError("bu cun zai de zhuang tai");
        if (m_pCurrentState)
            m_pCurrentState->Exit(m_pOwner);
        m_pPreviousState = m_pCurrentState;
        enter(*pNewState);
    }
    void RevertToPreviousState() { ChangeState(m_pPreviousState); } // spare

    void SMUpdate()
    {
        if (m_pCurrentState)
            m_pCurrentState->Execute(m_pOwner);
    }

    RoleStateBase<T> *CurrentState() const { return m_pCurrentState; }
    RoleStateBase<T> *PreviousState() const { return m_pPreviousState; } // spare
    void log() const {}

private:
    void enter(RoleStateBase<T> &state)
    {
        m_pCurrentState = &state;
        state.Target = m_pOwner;
        state.Enter(m_pOwner);
    }

    T &m_pOwner;
    RoleStateBase<T> *m_pCurrentState = nullptr, *m_pPreviousState = nullptr;
};
