#include "engine/template/templates.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/object/witness.h"
#include "engine/task/event.h"
#include "engine/template/register_all.h"
#include "support/expected_log.h"

namespace templates_test {

using testing::ElementsAre;

struct Button : Component {
    bool interactable = true;
    Event<> clicked;
    Event<int> pressed;
    RECORD(Button, interactable, clicked, pressed)
};

struct Tab {
    Ref<Button> button;
    Ref<Object> content;
    RECORD(Tab, button, content)
};

struct View : Component {
    float lifetime = 2;
    bool closed = false;
    void Close() { closed = true; }
    RECORD(View, lifetime)
    HANDLERS(View, Close)
};

struct ConfirmView : View {
    Ref<Button> yes;
    std::vector<Tab> tabs;
    Vector3 offset;
    int presses = 0;
    void Press(int count) { presses += count; }
    RECORD_OF_BASE(ConfirmView, View, yes, tabs, offset, Unsaved(presses))
    HANDLERS(ConfirmView, Press)
};

struct TemplatesTest : testing::Test {
    Scope app;
    Journal& journal = app.Get<Journal>();
    Object& root = app.Get<Scenes>().Root();
    std::map<std::string, std::string> files;
    ExpectedLog twoButtons{"存在同名Prefab: button"};

    TemplatesTest() {
        RegisterAll<Button, View, ConfirmView, Witness>(app.Get<ComponentTypes>(), app.Get<Handlers>());
        files["prefab_paths.json"] = R"({"content": [
            {"FileName": "button", "Path": "UI"}, {"FileName": "view", "Path": "UI"},
            {"FileName": "missing", "Path": "Tiles"}, {"FileName": "button", "Path": "Tiles"},
            {"FileName": "confirm", "Path": "UI"}]})";
        files["UI/button.json"] = R"({"tag": "button", "components": [{"Button": {"interactable": false}}]})";
        files["UI/view.json"] = R"({
            "components": [{"ConfirmView": {
                "yes": "buttons/yes", "offset": [0, 1, 2], "tabs": [{"content": "buttons"}]}}],
            "children": [
                {"name": "buttons", "position": [1, 0, 0], "children": [
                    {"name": "yes", "base": "button", "components": [{"Button": {"clicked": {"/": "Close"}}}]}]}]})";
        files["UI/confirm.json"] = R"({
            "base": "view",
            "components": [{"ConfirmView": {"lifetime": 5, "tabs": [{"button": "buttons/no"}, {"content": "/"}]}}],
            "children": [{"name": "buttons", "children": [
                {"name": "yes", "active": false, "components": [{"Button": {"pressed": {"/": "Press"}}}]},
                {"name": "no", "base": "button"}, {"name": "no"}]}]})";
    }

    Templates& templates() {
        if (auto* known = app.Find<Templates>()) return *known;
        return app.Make<Templates>(app, [this](const std::string& path) -> std::optional<std::string> {
            return files.contains(path) ? std::optional(files[path]) : std::nullopt;
        });
    }
};

TEST_F(TemplatesTest, CopiesCarryFieldsLinksAndHandlersOfTheirOwn) {
    const Ref<Object> one = templates().Instantiate("view", root), other = templates().Instantiate("view", root);
    const Ref<ConfirmView> view = one->Get<ConfirmView>();
    EXPECT_EQ(view->yes->GetObject().Parent()->Parent(), one);
    EXPECT_EQ(view->tabs.at(0).content, one->Child("buttons"));
    EXPECT_EQ(view->offset, (Vector3{0, 1, 2}));
    EXPECT_FALSE(view->yes->interactable);
    EXPECT_EQ(view->yes->GetObject().tag, "button");
    EXPECT_EQ(view->yes->GetObject().Position(), (Vector3{1, 0, 0}));

    view->yes->clicked.Raise();
    EXPECT_TRUE(view->closed);
    EXPECT_FALSE(other->Get<View>()->closed);
    view->DestroyNow();
    one->GetWithin<Button>()->clicked.Raise();
    EXPECT_EQ(twoButtons.Lines().size(), 1u);
}

TEST_F(TemplatesTest, OneIsBasedOnAnotherAndReadableWithoutACopy) {
    const Ref<Object> confirm = templates().Find("confirm");
    const Ref<ConfirmView> pattern = confirm->Get<ConfirmView>();
    EXPECT_EQ(pattern->lifetime, 5);
    EXPECT_EQ(pattern->offset, (Vector3{0, 1, 2}));
    EXPECT_EQ(pattern->tabs.at(0).button, confirm->Child("buttons/no")->Get<Button>());
    EXPECT_EQ(confirm->Child("buttons")->ChildCount(), 3);
    EXPECT_EQ(templates().Find("view")->Get<View>()->lifetime, 2);

    const Ref<Object> copy = templates().Instantiate("confirm", root);
    const Ref<ConfirmView> view = copy->Get<ConfirmView>();
    EXPECT_EQ(copy->name, "confirm");
    EXPECT_EQ(view->tabs.at(1).content, copy);
    EXPECT_FALSE(view->yes->GetObject().IsActive());
    view->yes->clicked.Raise();
    view->yes->pressed.Raise(3);
    EXPECT_TRUE(view->closed);
    EXPECT_EQ(view->presses, 3);
}

TEST_F(TemplatesTest, ComponentsAreCreatedBeforeInstantiateReturns) {
    files["UI/view.json"] = R"({"components": [{"Witness": {}}], "children": [{"name": "child", "components": [
        {"Witness": {}}]}, {"name": "hidden", "active": false, "components": [{"Witness": {}}]}]})";
    templates().Find("view");
    EXPECT_THAT(journal, ElementsAre());
    templates().Instantiate("view", root);
    EXPECT_THAT(journal, ElementsAre("view created", "child created", "view enabled", "child enabled"));
}

TEST_F(TemplatesTest, AFolderKeepsItsOrder) {
    EXPECT_THAT(templates().NamesIn("UI"), ElementsAre("button", "view", "confirm"));
    EXPECT_EQ(templates().IndexOf("confirm"), 2);
    EXPECT_EQ(templates().IndexOf("button"), 0);
    EXPECT_EQ(templates().IndexOf("unknown"), -1);
}

TEST_F(TemplatesTest, WhatIsMissingIsLoggedOnceAndHasAStandIn) {
    files["Tiles/missing.json"] = R"({"tag": "stand-in"})";
    EXPECT_FALSE(templates().Find("unknown"));
    const ExpectedLog log("unknown");
    for (int times = 0; times < 2; ++times) EXPECT_EQ(templates().Instantiate("unknown", root)->tag, "stand-in");
    EXPECT_THAT(log.Lines(), ElementsAre("The template unknown is missing"));

    // Unknown components are left out. Fields that refer to them stay empty.
    files["UI/view.json"] = R"({"components": [{"ConfirmView": {"yes": "icon"}}], "children": [
        {"name": "icon", "components": [{"Picture": {"path": "x"}}]}]})";
    const ExpectedLog picture("Picture");
    EXPECT_FALSE(templates().Instantiate("view", root)->Get<ConfirmView>()->yes);
    EXPECT_THAT(picture.Lines(), ElementsAre("Templates name the component Picture, which is not here"));
}

TEST_F(TemplatesTest, ErrorsNameTheFileAndThePlace) {
    files["Tiles/missing.json"] = R"({"children": [{"name": "icon"}]})";
    const std::pair<const char*, const char*> cases[] = {
        {R"({"active": 1})", "UI/view.json:1:12: expected true or false"},
        {R"({"size": 1})", "UI/view.json:1:9: unknown member size"},
        {R"({"components": [{"View": {"lifetme": 1}}]})", "UI/view.json:1:37: unknown field lifetme"},
        {R"({"components": [{"ConfirmView": {"presses": 1}}]})", "unknown field presses"},
        {"{\"components\": [{\"ConfirmView\":\n{\"yes\": \"no\"}}]}", "UI/view.json:2:13: no object no"},
        {R"({"components": [{"ConfirmView": {"yes": "icon"}}], "children": [
            {"name": "close", "children": [{"name": "icon"}]}, {"name": "head", "children": [{"name": "icon"}]}]})",
         "UI/view.json:1:47: more than one object icon"},
        {R"({"children": [{"name": "close", "children": [{"name": "icon"}]}, {"name": "head", "children": [
            {"name": "icon"}]}], "icon/active": false})",
         "more than one object icon"},
        {R"({"components": [{"ConfirmView": {"yes": "/"}}]})", "UI/view.json:1:44: no templates_test::Button"},
        {R"({"components": [{"Button": {"clicked": {"/": "Press"}}}]})", "UI/view.json:1:53: no handler Press there"},
        {R"({"base": "missing", "children": [{"name": "icon", "base": "button"}]})", "icon is there already"},
        {R"({"base": "view"})", "UI/view.json:1:1: no template view to begin with"},
    };
    for (const auto& [text, error] : cases) {
        files["UI/view.json"] = text;
        templates().Unload();
        const ExpectedLog log(error);
        EXPECT_FALSE(templates().Find("view"));
        EXPECT_EQ(log.Lines().size(), 1u);
    }
}

TEST_F(TemplatesTest, AnUpdateDoesNotChangeTheRunningGame) {
    const TemporaryFolder data;
    for (const auto& [path, text] : files) WriteFile(data / path, text);
    app.Make<Folders>(Folders{.readOnly = data.Path()});
    auto& running = app.Get<Templates>();
    for (const auto& [path, text] : files) WriteFile(data / path, R"({"fieldOfANewerGame": []})");
    running.ReadIndex();
    EXPECT_FALSE(running.Instantiate("button", root)->Get<Button>()->interactable);
}

}  // namespace templates_test
