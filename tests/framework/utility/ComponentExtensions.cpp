/*
 * Checks helpers that change one part of an object's place, climb to its parents, and search
 * objects and scenes for components. The fixture builds a chain of three objects, top above middle
 * above low. The search test numbers its components and switches off the middle, which shows for
 * each search whether inactive objects count.
 */
#include "framework/utility/ComponentExtensions.h"

#include "engine/drawing/SortingGroup.h"
#include "tests/Game.h"

namespace {

class ComponentHelpers : public Game {
protected:
    static GameObject& Below(GameObject* parent, std::string name) {
        GameObject& object = GameObject::Make(std::move(name));
        SetParent(object, parent);
        return object;
    }
    // The order matters, as each object is made below the one before it.
    GameObject &top = Below(nullptr, "top"), &middle = Below(&top, "middle"), &low = Below(&middle, "low");
};

}  // namespace

TEST_F(ComponentHelpers, ChangeOnePartOfThePlaceAndKeepTheOthers) {
    Transform& place = low.GetTransform();
    top.GetTransform().SetPosition({10, 20, 30});
    place.SetRotation(Quaternion::Euler({20, 180, 5}));
    SetYPosition(low, 1);
    // The local 2 is added to the parent's 10, giving 12 in the world, whereas the y of 1 was set
    // in world terms.
    SetLocalXPosition(place, 2);
    SetRotation(low, 40);
    // The z of the scale is ignored: 4 is passed, but 1 stays.
    SetLocalScale(place, Vector3{2, 3, 4});
    EXPECT_EQ(place.GetPosition(), (Vector3{12, 1, 30}));
    Vector3 angles = place.GetRotation().EulerAngles();
    EXPECT_NEAR(angles.x, 20, 1e-3);
    EXPECT_NEAR(angles.y, 180, 1e-3);
    EXPECT_NEAR(angles.z, 40, 1e-3);
    EXPECT_EQ(place.GetLocalScale(), (Vector3{2, 3, 1}));

    SetNullParent(low);
    EXPECT_EQ(place.GetParent(), nullptr);
    EXPECT_EQ(place.GetPosition(), (Vector3{12, 1, 30}));
}

TEST_F(ComponentHelpers, FindTheNthParent) {
    Transform& start = low.GetTransform();
    // A count of -1 gives the nearest parent, just as 1 does.
    EXPECT_EQ(GetNthParent(start, -1), &middle.GetTransform());
    EXPECT_EQ(GetNthParent(start, 1), &middle.GetTransform());
    EXPECT_EQ(GetNthParent(start, 2), &top.GetTransform());
    EXPECT_EQ(GetNthParent(start, 5), nullptr);
}

TEST_F(ComponentHelpers, SearchObjectsAndScenesAlike) {
    std::vector<SortingGroup*> groups;
    // The middle is listed twice and gets two groups, so the orders are 1 on top, 2 and 3 on
    // middle, 4 on low.
    for (GameObject* object : {&top, &middle, &middle, &low}) {
        groups.push_back(&object->AddComponent<SortingGroup>());
        groups.back()->sortingOrder = static_cast<int>(groups.size());
    }
    // This makes low inactive as well, leaving groups[0] as the one group on an active object.
    middle.SetActive(false);
    ComponentFilter<SortingGroup> isOdd = [](SortingGroup& group) { return group.sortingOrder % 2 == 1; };
    Scene* scene = top.GetScene();

    EXPECT_EQ(FindComponents<SortingGroup>(scene), groups);
    EXPECT_EQ(FindComponents<SortingGroup>(scene, false), std::vector{groups[0]});
    EXPECT_EQ(FindComponents(scene, isOdd), (std::vector{groups[0], groups[2]}));
    EXPECT_EQ(FindAllComponentsOfTypeRecursive(middle, isOdd), std::vector{groups[2]});
    EXPECT_EQ(FindComponent(scene, isOdd), groups[0]);
    EXPECT_EQ(GetComponentWhere(middle, isOdd), groups[2]);
    // This search climbs through inactive objects, while the unfiltered one below skips them and
    // finds the top's group alone.
    EXPECT_EQ(GetFirstComponentInParent(*groups[3], isOdd), groups[2]);
    EXPECT_EQ(GetComponentsInParent<SortingGroup>(low), std::vector{groups[0]});
    EXPECT_EQ(IndexOnGameObject(*groups[2]), IndexOnGameObject(*groups[1]) + 1);
    EXPECT_TRUE(FindComponents<SortingGroup>(nullptr).empty());
    EXPECT_EQ(FindComponent<SortingGroup>(nullptr), nullptr);

    // The filter picks order 3 on the middle and leaves order 2 beside it enabled.
    ComponentsSetActive(middle, false, isOdd);
    EXPECT_TRUE(groups[1]->IsEnabled());
    EXPECT_FALSE(groups[2]->IsEnabled());
}
