#pragma once
#include "engine/objects/Ref.h"
#include "engine/types/Description.h"

// Marks what is made at run time and must not be saved with its room.
inline constexpr int DoNotSave = 52;

// The root of scene objects, components and assets. Objects are made by New and end by Destroy or DestroyNow.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    const Type& GetType() const { return *type; }
    std::string GetTypeName() const;                  // with its namespace, for messages
    int GetInstanceID() const { return instanceID; }  // assets above 0, all others 0 or below
    ObjectHandle GetHandle() const { return handle; }

    virtual const std::string& GetName() const { return name; }
    virtual void SetName(std::string newName);
    virtual int GetHideFlags() const { return hideFlags; }
    void SetHideFlags(int flags) { hideFlags = flags; }
    std::string Describe() const;  // for messages: the name and, in brackets, the type

protected:
    Object();
    virtual void BeforeDestruction() {}  // still alive; the last chance to let go of others

    Text name;

private:
    friend class Objects;

    const Type* type = nullptr;
    ObjectHandle handle;
    int instanceID;
    int hideFlags = 0;
};

class Objects {
public:
    static Object* Make(const Type& type);
    // Makes an asset of it. An asset keeps its number when it is unloaded and loaded again.
    static void SetAssetID(Object& object, int instanceID) { object.instanceID = instanceID; }
    static int NewAssetID();
    static const Object* FindOwner(const void* member);  // searches all of them: for messages

    static void Destroy(Object* object, float afterSeconds);
    static void DestroyNow(Object* object);
    static void CarryOutDue(float seconds = 0);  // ends what was marked for destruction until now
    // Ends what was marked for destruction, and frees what was destroyed: no call runs on it any more.
    static void EndOfFrame(float seconds);
    static void DestroyAll();  // assets too
};

template <class T>
T* New() {
    return static_cast<T*>(Objects::Make(TypeOf<T>()));
}

// At the end of the frame, or of the frame in which the time is up.
inline void Destroy(Object* object, float afterSeconds = 0) { Objects::Destroy(object, afterSeconds); }
// No look-up finds the object from now on. Its memory stays until the end of the frame, for calls that still
// run on it.
inline void DestroyNow(Object* object) { Objects::DestroyNow(object); }

inline ObjectHandle HandleOf(const Object& object) { return object.GetHandle(); }

template <class T>
T* As(Object* object) {
    if constexpr (std::derived_from<T, Object>) {
        static_assert(std::same_as<T, Object> || Described<T>, "only what describes itself can be found");
        return object && object->GetType().Is(TypeOf<T>()) ? static_cast<T*>(object) : nullptr;
    } else {
        return dynamic_cast<T*>(object);
    }
}
