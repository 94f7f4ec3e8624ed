#pragma once
#include "framework/events/ValueHolders.h"

// One call that designers wired: a method of an object, by its name, with stored arguments. Some of them may
// be replaced by what the event passes.
struct FrameworkEventListener {
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.FrameworkEventListener"};
    static void Describe(Description<FrameworkEventListener>& type);
    static void FromShort(WrittenValue& value);

    FrameworkEventListener();
    FrameworkEventListener(const FrameworkEventListener&);  // out of line: every component has many of these
    FrameworkEventListener& operator=(const FrameworkEventListener&);
    ~FrameworkEventListener();
    FrameworkEventListener(Object* target, std::string methodName, const std::vector<Value>& arguments = {});

    Value Invoke(std::span<const Value> eventArguments = {}) const;  // none without such an object or method
    const Type* GetReturnType() const;
    const Type* GetTargetObjectType() const;  // on which the method is looked up

    // One holder for each value or type. False, and all stays as it was, when there is no holder for one.
    bool CreateFromValues(std::span<const Value> values);
    bool CreateFromTypes(std::span<const Type* const> types);
    void SetRemap(std::uint8_t outputIndex, std::uint8_t eventIndex);
    void RemoveRemap(std::uint8_t outputIndex);

    bool useDynamicParameter = true;  // a target that stands for another object passes the call on to it
    Ref<Object> targetObject;
    Text methodName = None;
#define HOLDER(Holder, array) Array<Holder> array;
    FOR_EACH_HOLDER(HOLDER)
#undef HOLDER
    Array<std::uint8_t> remap;  // pairs: an argument's position, and which of the event's values it gets

    std::span<const Type* const> eventTypes;  // of the values that the event passes

private:
    bool Create(std::span<const Type* const> types, std::span<const Value> values);
    std::vector<const Type*> GetInvokeTypes() const;
    const Method* Resolve(std::span<const Type* const> types) const;
    DynamicEventParameter* GetStandIn() const;
};

// Calls those who are listed when the call begins, in order. The results of all, none where nothing was
// called and where a call failed, which is logged.
std::vector<Value> InvokeAll(const Array<FrameworkEventListener>& listeners,
                             std::span<const Value> eventArguments);

// Scene files write an event as the list of its listeners.
void ListenersFromShort(WrittenValue& event);
