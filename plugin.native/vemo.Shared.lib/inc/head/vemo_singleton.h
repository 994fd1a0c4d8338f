#pragma once

namespace vemo {

/// Gives T the pointer to its one instance, from construction to destruction.
template <class T>
class vemo_Singleton {
public:
    static inline T* instance = nullptr;

    vemo_Singleton(const vemo_Singleton&) = delete;
    vemo_Singleton& operator=(const vemo_Singleton&) = delete;

protected:
    explicit vemo_Singleton(T* self) { instance = self; }
    ~vemo_Singleton() { instance = nullptr; }
};

}  // namespace vemo
