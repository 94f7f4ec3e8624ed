#pragma once
#include <map>
#include <memory>

#include "engine/assets/FieldReader.h"
#include "engine/objects/GameObject.h"

// Gives objects the components, children and fields that a file describes. First everything is made, then the
// fields are set, so references may point anywhere within the file.
class ObjectReader {
public:
    explicit ObjectReader(std::string path, const ObjectReader* user = nullptr);

    void ReadTemplate(const WrittenValue& written, GameObject& top);

    // A scene is read in pieces: first all objects, then the fields of so many components at a time.
    void AddObject(const WrittenValue& written, Scene& scene);
    bool SetFields(std::size_t most);  // false when there was none left
    std::size_t CountComponents() const { return parts.size(); }

private:
    struct Part {
        const WrittenValue* written;
        Ref<Component> component;  // none when another took its place
    };

    void Dress(GameObject& object, const WrittenValue& written);
    void ReadMember(GameObject& object, const WrittenValue& member);
    void ApplyTemplate(GameObject& object, const std::string& templatePath);
    void AddComponents(GameObject& object, const WrittenValue& written);
    Object* Find(const std::string& reference, const Type& wanted, Object& mentionedBy) const;
    Transform* FindObject(std::string_view name, Transform& from) const;

    std::string path;
    const ObjectReader* user;                                        // whose template this is
    std::shared_ptr<std::map<std::string, WrittenValue>> templates;  // by path, parsed once for all users
    FieldReader fields;
    std::vector<Transform*> tops;
    std::vector<Part> parts;
    std::size_t partsSet = 0;
};
