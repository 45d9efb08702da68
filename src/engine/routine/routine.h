#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

class RunningRoutine;

// Work of the main thread that runs over many frames, written as a coroutine:
//
//     Routine Shop::FillShelves() {
//         for (size_t i = 0; i < _wares.size(); ++i) {
//             AddButton(_wares[i]);
//             co_await NextFrame();
//         }
//         co_await Wait(0.5f);
//         co_await ShowPrices();  // Another routine, to its end.
//     }
//
// A routine does nothing until Routines::Start gets it or another routine awaits it.
// Take parameters by value. A routine that is a lambda must capture nothing: captures may be gone after a wait.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _coroutine(std::exchange(other._coroutine, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_coroutine) _coroutine.destroy();
    }

    bool await_ready() const noexcept { return false; }
    Coroutine await_suspend(Coroutine caller) const noexcept;
    void await_resume() const;

private:
    friend class RunningRoutine;
    explicit Routine(Coroutine coroutine) : _coroutine(coroutine) {}

    Coroutine _coroutine;
};

// Pauses a routine for a time, and at least until the next frame.
struct FrameWait {
    float seconds = 0;
    bool unscaled = false;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine self) const;
    void await_resume() const {}
};

inline FrameWait NextFrame() { return {}; }
inline FrameWait Wait(float seconds) { return {seconds}; }
inline FrameWait WaitUnscaled(float seconds) { return {seconds, true}; }
Routine WaitUntil(std::function<bool()> condition);  // Does not wait if `condition` holds already.

struct Routine::promise_type {
    struct BackToCaller {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Coroutine self) const noexcept {
            const Coroutine caller = self.promise().caller;
            return caller ? std::coroutine_handle<>(caller) : std::noop_coroutine();
        }
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    BackToCaller final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { error = std::current_exception(); }

    RunningRoutine* running = nullptr;
    Coroutine caller;
    std::exception_ptr error;
};

inline Routine::Coroutine Routine::await_suspend(Coroutine caller) const noexcept {
    _coroutine.promise().running = caller.promise().running;
    _coroutine.promise().caller = caller;
    return _coroutine;
}

inline void Routine::await_resume() const {
    if (_coroutine.promise().error) std::rethrow_exception(_coroutine.promise().error);
}
