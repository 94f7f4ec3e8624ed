/*
 * Checks how a method is found by its name and argument types among those that a type offers in
 * Describe. Toy offers overloads under shared names and Doll derives from it, so lookups on Doll
 * also cover inherited and redeclared methods. FindMethod gives null when nothing fits, but throws
 * when two overloads fit equally well or an argument's type is null.
 */
#include "engine/types/Methods.h"

#include "tests/Game.h"

namespace {

enum class Size { Small, Large };

struct Toy : Component {
    static constexpr TypeName Stored{"Tests", "Tests.MethodsToy"};
    static void Describe(Description<Toy>& type) {
        type.Extends<Component>()
            .Designers("Give", &Toy::Give<Object*>)
            .Designers("Give", &Toy::Give<Component*>)
            .Designers("Give", &Toy::Give<float>)
            .Designers("Give", &Toy::Give<double>)
            .Designers("Pair", &Toy::Pair<Component*, Object*>)
            .Designers("Pair", &Toy::Pair<Object*, Component*>)
            .Designers("Any", &Toy::Give<Value>)
            .Designers("Resize", &Toy::Resize)
            .Designers("Count", &Toy::Count);
    }
    // The bodies are empty because the tests look methods up and never call them.
    template <class T>
    void Give(T) {}
    template <class A, class B>
    void Pair(A, B) {}
    void Resize(Size) {}
    void Hidden() {}
    static int Count() { return 1; }
};

struct Doll : Toy {
    static constexpr TypeName Stored{"Tests", "Tests.MethodsDoll"};
    static void Describe(Description<Doll>& type) {
        // Offered under the name and parameter of Toy's Resize, it takes that one's place; its int
        // result tells the two apart.
        type.Extends<Toy>().Designers("Resize", &Doll::ResizeDoll);
    }
    int ResizeDoll(Size) { return 1; }
};

}  // namespace

TEST(Methods, AreFoundByNameAndTypes) {
    const Type *object = &TypeOf<Object>(), *component = &TypeOf<Component>(), *number = &TypeOf<float>(),
               *doll = &TypeOf<Doll>(), *size = &TypeOf<Size>(), *whole = &TypeOf<int>(),
               *text = &TypeOf<Text>();
    // All of these are looked up on Doll. SetEnabled is offered by neither Doll nor Toy, so it
    // shows that the search goes on above them.
    const struct {
        std::string_view name;
        std::vector<const Type*> arguments;
        const Type* firstParameter;  // of the method found; none when none is
    } cases[] = {
        {"Give", {object}, object},
        {"Give", {doll}, component},  // the most specific of those that accept it
        {"Give", {whole}, number},    // a number widens, as little as possible
        {"Give", {size}, nullptr},    // an enumeration is no number
        {"Give", {text}, nullptr},
        {"Give", {}, nullptr},
        {"give", {object}, nullptr},
        {"Any", {size}, &TypeOf<Value>()},
        {"Resize", {size}, size},
        {"Resize", {whole}, nullptr},
        {"Hidden", {}, nullptr},  // not offered to designers
        {"Count", {}, nullptr},   // a static one belongs to its own type only
        {"SetEnabled", {&TypeOf<bool>()}, &TypeOf<bool>()},
    };
    for (int time = 0; time < 2; ++time)  // found, then remembered
        for (const auto& c : cases) {
            const Method* method = FindMethod(*doll, c.name, c.arguments);
            // The first parameter is read from whatever is found, so a case here must not find a
            // method without parameters. Count is therefore looked up on Toy separately.
            EXPECT_EQ(method ? method->parameters[0] : nullptr, c.firstParameter) << c.name;
        }
    EXPECT_NE(FindMethod(TypeOf<Toy>(), "Count", {}), nullptr);
    EXPECT_EQ(FindMethod(*doll, "Resize", {{size}})->result, whole);  // redeclared: the most derived
    // Twice again, as a failed lookup must fail the second time too.
    for (int time = 0; time < 2; ++time) {
        // Both overloads accept two components, but each is the closer one in a different place,
        // so neither wins.
        EXPECT_THROW(FindMethod(*doll, "Pair", {{component, component}}), std::logic_error);
        EXPECT_THROW(FindMethod(*doll, "Any", {{nullptr}}), std::invalid_argument);
    }
}
