#pragma once
#include "engine/objects/GameObject.h"

// A set of objects that come and go together. Several can be open at once.
class Scene : public Object {
public:
    static void Describe(Description<Scene>& type) { type.Extends<Object>(); }

    static Scene& Open(std::string name, std::string path = "");
    static Scene& Make(std::string name, std::string path = "");  // not open yet: its objects sleep
    static void Open(Scene& scene);                               // now they wake, all together
    static void Close(Scene& scene);                              // destroys its objects
    static const std::vector<Scene*>& GetOpen();
    static Scene* Find(std::string_view nameOrPath);  // among the open ones
    static Scene& GetActive();  // new objects go there; one is opened when there is none
    static void SetActive(Scene& scene);
    // Stays open when another scene takes the place of all: what was put there lasts.
    static Scene& Lasting();
    // Never open. It holds templates, and objects that are still being made.
    static Scene& Backstage();

    const std::string& GetPath() const { return path; }
    std::vector<GameObject*> GetRoots() const;
    void Take(GameObject& root);  // from another scene; below a parent it becomes a root first

private:
    friend class Transform;
    friend class GameObject;
    friend class Lifecycle;

    std::string path;
    bool isOpen = false;
    std::vector<Transform*> roots;
};
