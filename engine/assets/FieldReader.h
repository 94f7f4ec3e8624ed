#pragma once
#include <functional>

#include "engine/assets/WrittenValue.h"
#include "engine/objects/Object.h"

// Sets the described fields of objects to what a file says. What is wrong there is logged with file, line,
// field and object, and the rest is read.
class FieldReader {
public:
    // Gives the object that a reference names, one that fits the type, or throws.
    using FindObject =
        std::function<Object*(const std::string& reference, const Type& wanted, Object& mentionedBy)>;

    FieldReader(std::string file, FindObject findObject)
        : file(std::move(file)),
          findObject(std::move(findObject)) {}

    void ReadFields(const WrittenValue& record, Object& object);
    void ReadField(const WrittenValue& written, std::string_view field, Object& object);  // or "name"

    // What the step throws is logged with the place of the value. Then the answer is false.
    template <class Step>
    bool Try(const WrittenValue& written, const Object& about, Step&& step) {
        try {
            step();
            return true;
        } catch (const std::exception& error) {
            Report(written, about, error.what());
            return false;
        }
    }

private:
    void ReadMember(const WrittenValue& written, std::string_view field, const Type& ownerType, void* owner);
    void ReadValue(const WrittenValue& written, const Type& type, void* to);
    void ReadRecord(const WrittenValue& written, const Type& type, void* to);
    void ReadSequence(const WrittenValue& written, const Type& type, void* to);
    void Report(const WrittenValue& written, const Object& about, const std::string& what) const;

    std::string file;
    FindObject findObject;
    Object* object = nullptr;            // the one that is being read
    std::vector<std::string_view> path;  // of member names in it, down to the value that is being read
};
