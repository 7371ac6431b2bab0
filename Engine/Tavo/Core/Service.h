#pragma once

namespace kvt {

// Base of the engine's services. The application makes each one once and deletes it at the end; in between the
// accessor of the service finds it here. Callers test for null.
template <class T> class CService
{
public:
    static T* Get() { return Instance; }

    CService(const CService&) = delete;
    CService& operator=(const CService&) = delete;

protected:
    CService() { Instance = static_cast<T*>(this); }
    ~CService()
    {
        if (Instance == static_cast<T*>(this))
        {
            Instance = nullptr;
        }
    }

private:
    static inline T* Instance = nullptr;
};

}
