#pragma once
#include "engine/sound/AudioClip.h"
#include "framework/core/SocketTag.h"
#include "framework/events/FrameworkEvent.h"

// A list of values on an object, which designers fill, change and hand on. Whoever reads a value moves the
// holder there and lets its listeners have it. Indices outside the list are read as nothing.
template <class T>
class DataHolderBase : public Component {
public:
    void OnAfterDeserialize();

    T GetValue();  // the next one: after the last comes the first
    T GetValue(int index);
    T GetRandomValue();  // another than before, if there is one
    virtual bool ValueExists(T value) const;

    void SetValue(T value, int index, bool add);  // behind the last one it is added, if wanted
    void AddValue(T value, int index);            // -1 for the end
    void RemoveValue(int index);

    // Reads from the holder of the same kind on another object, and adds it here if wanted.
    void TransferValue(Transform* target, int index, bool saveValue, int saveToIndex);
    void TransferRandomValue(Transform* target, bool saveValue, int saveToIndex);

    FrameworkEvent<> ValueAdded, ValueRemoved, ValueChanged, CountChanged;
    Array<FrameworkEventListener> ValueRequested, ValueTransferred;  // with the value
    List<T> values;

protected:
    template <class Self>
    static void DescribeHolder(Description<Self>& type);

    int Count() const { return static_cast<int>(values.size()); }
    bool Has(int index) const { return index >= 0 && index < Count(); }
    bool CanWrite(int index) const;  // or says that it can't

private:
    void Transfer(T value, bool saveValue, int saveToIndex);

    int current = 0;
};

class DataHolderBool : public DataHolderBase<bool> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderBool"};
    static void Describe(Description<DataHolderBool>& type);
    bool CheckAnyTrue() const;
    bool CheckAllTrue() const;
    bool CheckAtLeastTrue(int howMany) const;  // in truth, at most so many: scenes rely on it
    void SetOneRandomTrue();
};

class DataHolderInt : public DataHolderBase<int> {
public:
    enum class ClampType { Clamp, Loop, PingPong };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderInt"};
    static void Describe(Description<DataHolderInt>& type);
    void IncrementValue(int index, int increment);
    void IncrementAndClampValue(int index, int increment, int clampMin, int clampMax, ClampType clampType);

    int direction = 1;  // to which a ping-pong goes next
};

class DataHolderFloat : public DataHolderBase<float> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderFloat"};
    static void Describe(Description<DataHolderFloat>& type);
};

class DataHolderColor : public DataHolderBase<Color> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderColor"};
    static void Describe(Description<DataHolderColor>& type);
    bool ValueExists(Color value) const override;  // to the second decimal place
};

class DataHolderVector2 : public DataHolderBase<Vector2> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderVector2"};
    static void Describe(Description<DataHolderVector2>& type);
    // From another object, or its own.
    bool IsInRange(int index, float range, Transform* from) const;
    Vector2 GetFurthest(Transform* from) const;
    Vector2 GetClosest(Transform* from) const;

private:
    float GetDistance(Vector2 value, Transform* from) const;
};

class DataHolderString : public DataHolderBase<Text> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderString"};
    static void Describe(Description<DataHolderString>& type);
    using DataHolderBase::ValueExists;
    bool ValueExists(const Text& value, bool contains) const;  // within one of them, in any case
};

class DataHolderKeyTag : public DataHolderBase<Ref<KeyTag>> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderKeyTag"};
    static void Describe(Description<DataHolderKeyTag>& type);
    bool ValueExists(Ref<KeyTag> value) const override;  // by name
};

// Entries that are gone are passed over.
class DataHolderTransform : public DataHolderBase<Ref<Transform>> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderTransform"};
    static void Describe(Description<DataHolderTransform>& type);
    void SetActive(int index, bool active);
    void SetActiveExclusive(int index, bool active);  // and all others the other way
    void SetActiveRandom(bool active);
    void SetActiveRandomExclusive(bool active);
    void SetPosition(int index, Vector2 position, bool local);
    void SetRotation(int index, float rotation, bool local);
    void SetUniformScale(int index, float scale);
    void SetFreeScale(int index, Vector2 scale, bool local);  // always seen from its parent

private:
    Transform* Find(int index) const { return Has(index) ? values[index].Get() : nullptr; }
    int Draw() const;
};

// Plays at full volume, where it is.
class DataHolderAudio : public DataHolderBase<Ref<AudioClip>> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DataHolderAudio"};
    static void Describe(Description<DataHolderAudio>& type);
    void Play(int index, float volume, bool is3D, bool lockIt);
    void PlayAudio(AudioClip* clip, float volume, bool is3D, bool lockIt);
    void PlayNext(float volume, bool is3D, bool lockIt);
    void PlayRandom(float volume, bool is3D, bool lockIt);
};

template <>
inline constexpr auto EnumerationOf<DataHolderInt::ClampType> =
    Enumeration({"Extensions", "Framework.Extensions.DataHolderInt+ClampType"},
                {{"Clamp", 0}, {"Loop", 1}, {"PingPong", 2}});
