/*
 * Turns stored records into method calls. Collect builds the argument list twice for a call, once
 * as types to find the method and once as values to pass, by the same rules, so that the two line
 * up. The method is looked up on the target's type, or on that of the object it stands for, and
 * the receiver is fetched last. Create goes the other way, from types or values to holders, and
 * InvokeAll runs a whole list.
 */
#include "framework/events/FrameworkEventListener.h"

#include "engine/types/Methods.h"

namespace {

constexpr std::size_t MostArguments = 255;  // positions are stored in a byte

template <class Listener, class Visit>
void VisitArrays(Listener& listener, Visit visit) {
#define HOLDER(Holder, array) visit(listener.array);
    FOR_EACH_HOLDER(HOLDER)
#undef HOLDER
}

// For each argument what the event passes, where it was remapped to that; otherwise what its holder says.
template <class Part, class FromHolder>
std::vector<Part> Collect(const FrameworkEventListener& listener, std::span<const Part> fromEvent,
                          FromHolder fromHolder) {
    // Even an argument that the event replaces needs a holder, so the number of holders is the
    // number of arguments.
    std::size_t count = 0;
    VisitArrays(listener, [&](const auto& holders) { count += holders.size(); });
    if (count > MostArguments) throw std::length_error("A listener has too many arguments");

    std::vector<Part> parts(count);
    for (std::size_t position = 0; position < count; ++position) {
        // The size means no remap. It fails the range test below, as does a remap to a value that
        // the event doesn't pass, and then the holder decides. With two holders, remap {1, 0} and
        // one event value, position 0 comes from its holder and position 1 from the event.
        std::size_t passed = fromEvent.size();
        for (std::size_t i = listener.remap.size() / 2; i-- > 0;)
            if (listener.remap[2 * i] == position) passed = listener.remap[2 * i + 1];  // the first one wins
        if (passed < fromEvent.size()) {
            parts[position] = fromEvent[passed];
            continue;
        }
        // Holders lie grouped by kind, so only their index tells the position. The first with this
        // index counts; without one the part stays empty.
        bool isFound = false;
        VisitArrays(listener, [&](const auto& holders) {
            for (const auto& holder : holders)
                if (!isFound && holder.index == position) {
                    isFound = true;
                    parts[position] = fromHolder(holder);
                }
        });
    }
    return parts;
}

// Adds a holder of the kind that can hold such a value. False when there is none.
template <class Setup>
bool AddHolder(FrameworkEventListener& listener, const Type& type, Setup setup) {
    bool isAdded = false;
    VisitArrays(listener, [&]<class Holder>(Array<Holder>& holders) {
        // A type may fit more than one kind of holder; the first in visiting order takes it.
        if (isAdded || !type.Is(*TypeOfValue<decltype(Holder::value)>())) return;
        isAdded = true;
        setup(holders.emplace_back());
    });
    return isAdded;
}

}  // namespace

FrameworkEventListener::FrameworkEventListener() = default;
FrameworkEventListener::FrameworkEventListener(const FrameworkEventListener&) = default;
FrameworkEventListener& FrameworkEventListener::operator=(const FrameworkEventListener&) = default;
FrameworkEventListener::~FrameworkEventListener() = default;

void FrameworkEventListener::Describe(Description<FrameworkEventListener>& type) {
    using L = FrameworkEventListener;
    type.Saved("useDynamicParameter", &L::useDynamicParameter)
        .Saved("targetObject", &L::targetObject)
        .Saved("methodName", &L::methodName);
#define HOLDER(Holder, array) type.Saved(#array, &L::array);
    FOR_EACH_HOLDER(HOLDER)
#undef HOLDER
    type.Saved("remap", &L::remap);
}

FrameworkEventListener::FrameworkEventListener(Object* target, std::string methodName,
                                               const std::vector<Value>& arguments)
    : targetObject(target),
      methodName(std::move(methodName)) {
    CreateFromValues(arguments);
}

Value FrameworkEventListener::Invoke(std::span<const Value> eventArguments) const {
    if (!targetObject || methodName.empty()) return {};
    std::vector<const Type*> types = GetInvokeTypes();
    std::vector<Value> values =
        Collect(*this, eventArguments, [](const auto& holder) { return holder.GetValue(); });
    const Method* method = Resolve(types);
    if (!method) return {};
    DynamicEventParameter* standIn = GetStandIn();
    Object* receiver = standIn ? standIn->GetObject().To<Object*>() : targetObject.Get();
    return receiver ? method->Call(receiver, values) : Value();
}

const Type* FrameworkEventListener::GetReturnType() const {
    if (!targetObject || methodName.empty()) return nullptr;
    const Method* method = Resolve(GetInvokeTypes());
    return method ? method->result : nullptr;
}

const Type* FrameworkEventListener::GetTargetObjectType() const {
    if (DynamicEventParameter* standIn = GetStandIn()) return standIn->GetObjectType();
    return targetObject ? &targetObject->GetType() : nullptr;
}

DynamicEventParameter* FrameworkEventListener::GetStandIn() const {
    // With the flag off, a target that is itself a DynamicEventParameter gets the call, not the
    // object it stands for.
    return useDynamicParameter ? As<DynamicEventParameter>(targetObject) : nullptr;
}

std::vector<const Type*> FrameworkEventListener::GetInvokeTypes() const {
    // Without eventTypes, as in a listener just constructed, the type comes from the holder even
    // for a remapped position.
    return Collect(*this, eventTypes, [](const auto& holder) { return holder.GetSerializedType(); });
}

const Method* FrameworkEventListener::Resolve(std::span<const Type* const> types) const {
    const Type* type = GetTargetObjectType();
    return type ? FindMethod(*type, methodName, types) : nullptr;
}

bool FrameworkEventListener::CreateFromTypes(std::span<const Type* const> types) { return Create(types, {}); }

bool FrameworkEventListener::CreateFromValues(std::span<const Value> values) {
    std::vector<const Type*> types;
    for (const Value& value : values) types.push_back(value.GetType());
    return Create(types, values);
}

bool FrameworkEventListener::Create(std::span<const Type* const> types, std::span<const Value> values) {
    remap = {};
    if (types.size() > MostArguments) return false;
    // The holders are built on a copy that keeps target and method name, so a type that finds no
    // holder leaves the present ones in place.
    FrameworkEventListener made = *this;
    VisitArrays(made, [](auto& holders) { holders = {}; });
    for (std::size_t i = 0; i < types.size(); ++i) {
        bool isAdded = types[i] && AddHolder(made, *types[i], [&](auto& holder) {
                           holder.index = static_cast<std::uint8_t>(i);
                           if constexpr (requires { holder.SetSerializedType(*types[i]); })
                               holder.SetSerializedType(*types[i]);
                           if (!values.empty()) holder.value = values[i].To<decltype(holder.value)>();
                       });
        if (!isAdded) return false;
    }
    *this = std::move(made);
    return true;
}

static auto FindRemap(Array<std::uint8_t>& remap, std::uint8_t outputIndex) {
    // Steps by pairs, so that an event index isn't mistaken for a position, and leaves out a lone
    // byte at the end. It finds the first pair for a position, the one that Collect uses.
    auto pair = remap.begin();
    while (remap.end() - pair >= 2 && *pair != outputIndex) pair += 2;
    return remap.end() - pair >= 2 ? pair : remap.end();
}

void FrameworkEventListener::SetRemap(std::uint8_t outputIndex, std::uint8_t eventIndex) {
    const auto pair = FindRemap(remap, outputIndex);
    if (pair != remap.end()) {
        // Changing the pair in place keeps one for each position: {0, 1} set with (0, 2) becomes
        // {0, 2}, and then with (3, 0) it becomes {0, 2, 3, 0}.
        pair[1] = eventIndex;
    } else {
        remap.insert(remap.end(), {outputIndex, eventIndex});
    }
}

void FrameworkEventListener::RemoveRemap(std::uint8_t outputIndex) {
    const auto pair = FindRemap(remap, outputIndex);
    if (pair != remap.end()) remap.erase(pair, pair + 2);
}

std::vector<Value> InvokeAll(const Array<FrameworkEventListener>& listeners,
                             std::span<const Value> eventArguments) {
    const std::vector<FrameworkEventListener> standing = listeners;  // a listener may change the list
    std::vector<Value> results;
    results.reserve(standing.size());
    Raise raise(&listeners);
    for (const FrameworkEventListener& listener : standing) {
        // The slot is made before the call, so a failed one leaves an empty Value and the results
        // stay in step with the listeners.
        Value& result = results.emplace_back();
        raise.Tell(listener.targetObject, [&] { result = listener.Invoke(eventArguments); });
    }
    return results;
}
