/*
 * Turns type descriptions into ids and readable names. The name formats share one helper and
 * differ in which characters it replaces.
 */
#include "serializer/TypeExtensions.h"

#include <algorithm>

namespace {

std::string Replaced(std::string_view name, std::string_view what, char with) {
    std::string result(name);
    std::ranges::replace_if(
        result, [&](char c) { return what.find(c) != what.npos; }, with);
    return result;
}

}  // namespace

std::int64_t TypeExtensions::GetTypeID(const Type& type) {
    std::int64_t id = type.name.Id();
    // An id counts if looking it up leads back to this very type, otherwise the result is 0.
    return GetTypeFromID(id) == &type ? id : 0;
}

std::string TypeExtensions::FullNameSafeFormat(const Type& type) {
    // A.B+C becomes A_B_C here, and A.B.C in the nice format.
    return Replaced(type.name.full, "+'.", '_');
}

std::string TypeExtensions::FullNameNiceFormat(const Type& type) {
    return Replaced(type.name.full, "+'", '.');
}

std::string TypeExtensions::FullNameNiceFormatAndNamespace(const Type& type) {
    // Without a '+' the whole name is kept, since substr accepts npos as a length.
    std::string_view outermost = type.name.full.substr(0, type.name.full.find('+'));
    std::size_t dot = outermost.rfind('.');
    std::string nice = FullNameNiceFormat(type);
    return dot == outermost.npos ? nice : std::string(outermost.substr(0, dot + 1)) + nice;
}

bool TypeExtensions::CanGenerateSerializer(const Type& type) {
    return type.make || type.kind == Kind::Record || type.kind == Kind::Struct;
}
