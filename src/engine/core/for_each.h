#pragma once
// FOR_EACH(M, a, b, c) becomes M(a) M(b) M(c), for up to 256 names.
#define FE_PARENS ()
#define FE_EXPAND(...) FE_EXPAND4(FE_EXPAND4(FE_EXPAND4(FE_EXPAND4(__VA_ARGS__))))
#define FE_EXPAND4(...) FE_EXPAND3(FE_EXPAND3(FE_EXPAND3(FE_EXPAND3(__VA_ARGS__))))
#define FE_EXPAND3(...) FE_EXPAND2(FE_EXPAND2(FE_EXPAND2(FE_EXPAND2(__VA_ARGS__))))
#define FE_EXPAND2(...) FE_EXPAND1(FE_EXPAND1(FE_EXPAND1(FE_EXPAND1(__VA_ARGS__))))
#define FE_EXPAND1(...) __VA_ARGS__
#define FE_STEP(macro, first, ...) macro(first) __VA_OPT__(FE_AGAIN FE_PARENS(macro, __VA_ARGS__))
#define FE_AGAIN() FE_STEP
#define FOR_EACH(macro, ...) __VA_OPT__(FE_EXPAND(FE_STEP(macro, __VA_ARGS__)))
